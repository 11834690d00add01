#pragma once
#include "logic/game/client_game_runner.h"
#include "logic/game/game_logger.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/local_servers.h"
#include "tech/general/random.h"
#include "tests/logic/ear.h"

/// One side of a match, played by a script. Sends the same packets as a real side.
class ScriptedSide : public Logic::BasePlayerView {
public:
    /// Returns the score of a ball. `ball` counts from 1 and includes super balls.
    using Script = std::function<Logic::RoundScore(std::uint32_t over, std::uint32_t ball)>;

    Script Play;
    Logic::GameMode Mode = Logic::RoundBasedMode(3);
    /// Seconds that a pick, a ball and the end of an over take.
    float PickSeconds = 0, BallSeconds = 0, EndSeconds = 0;
    /// Called for each pick. Returns the index of the deck slot whose card is picked. A card that must rest is replaced.
    std::function<std::size_t()> PickSlot = [] { return 0; };
    /// The match to which the side of the device's own player reports sent picks and completed overs. Empty for the opponent's side.
    Tech::Link<Logic::ClientGameRunner> Runner;
    /// False: picks no cards and sends no picks.
    bool IsPicking = true;
    /// The step that throws an error: "load", "pick", "over" or "end". Empty: none.
    std::string Fault;
    /// The identifiers of the deliveries that this side has faced.
    std::vector<std::string> Faced;
    /// Counts the calls of `ValidateBallStates`.
    int SettledOvers = 0;
    /// The opponent's scores, as received at the end of his over.
    std::vector<Logic::RoundScore> OthersBalls;

    ScriptedSide(Engine::Ref<Logic::PlayerData> player, Engine::Ref<Logic::IServer> server, Script play)
        : BasePlayerView(std::move(player)), Play(std::move(play)), _server(*server) {}

    Tech::Routine LoadGame() override {
        co_await Tech::NextFrame();
        failIn("load");
        _server->Send(Logic::ReadyForGame{});
    }
    Engine::Ref<Transient> SelectBowlers(std::uint32_t) override { return IsPicking ? NewCoroutine(pickBowler()) : DeletedTransient(); }
    Engine::Ref<Transient> SelectBats(std::uint32_t) override { return IsPicking ? NewCoroutine(pickBat()) : DeletedTransient(); }
    Engine::Ref<Transient> StartOver(std::uint32_t over) override {
        _over = over;
        _balls.clear();
        return Fault == "over" ? NewCoroutine(failToStart()) : DeletedTransient();
    }
    Engine::Ref<Transient> StartRound(std::uint32_t) override { return DeletedTransient(); }
    Engine::Ref<Transient> ValidateEndOfOver(std::uint32_t over) override { return NewCoroutine(endOver(over)); }
    Engine::Ref<Transient> MarkGameAsReadyToContinue(std::uint32_t over) override {
        _server->Send(Logic::ReadyToContinueGame{session(), over});
        return DeletedTransient();
    }
    void ResetRoundsToScores() override { GameIsReadyToContinue = false; }
    void ValidateBallStates() override { ++SettledOvers; }
    void SetEndOfOverData(std::uint32_t, const std::vector<Logic::RoundScore>& balls) override { OthersBalls = balls; }

protected:
    Logic::BallFuture runRound(const Logic::CardCharacter*, const Logic::BowlingAction* delivery, std::uint32_t round) override {
        if (Runner) Runner->OverIsCompleted = false;
        if (delivery) Faced.push_back(delivery->BowlingActionID);
        const auto ball = NewFuture<Logic::RoundScore>("Future: RunRound");
        NewCoroutine(play(ball, round, delivery ? delivery->ID : 0));
        return ball;
    }

private:
    std::string session() const { return PlayerData->PlayerSessionID; }
    void failIn(const std::string& step) const {
        if (Fault == step) throw std::runtime_error("simulated error in the step " + step);
    }
    Tech::Routine failToStart() {
        co_await Tech::NextFrame();
        failIn("over");
    }
    void choose(std::uint32_t& id, std::uint32_t& level) const {
        const auto slot = PickSlot();
        id = PlayerData->CardDeck.CharacterDeckCardIDs.at(slot);
        level = PlayerData->CardDeck.CharacterDeckLevels.at(slot);
    }
    Tech::Routine pickBowler() {
        if (PickSeconds > 0) co_await Tech::Seconds(PickSeconds);
        choose(SelectedBowlerID, SelectedBowlerLevel);
        ValidateSelectedBowler(Mode);
        _server->Send(Logic::BowlerSelectionData{session(), SelectedBowlerID, SelectedBowlerLevel});
        if (Runner) Runner->IsBowlerSent = true;
    }
    Tech::Routine pickBat() {
        if (PickSeconds > 0) co_await Tech::Seconds(PickSeconds);
        else co_await Tech::NextFrame(); // an error in the coroutine's first step would be thrown in `SelectBats`
        failIn("pick");
        choose(SelectedBatterID, SelectedBatterLevel);
        ValidateSelectedBat(Mode);
        _server->Send(Logic::BatSelectionData{session(), SelectedBatterID, SelectedBatterLevel});
        if (Runner) Runner->IsBatSent = true;
    }
    Tech::Routine endOver(std::uint32_t over) {
        if (EndSeconds > 0) co_await Tech::Seconds(EndSeconds);
        failIn("end");
        _server->Send(Logic::EndOfPlayerOver{session(), over, _balls});
    }
    Tech::Routine play(Logic::BallFuture ball, std::uint32_t round, std::int32_t delivery) {
        if (BallSeconds > 0) co_await Tech::Seconds(BallSeconds);
        const auto score = Play(_over, static_cast<std::uint32_t>(_balls.size()) + 1);
        _balls.push_back(score);
        _server->Send(Logic::PlayerBallStrike{session(), 0, 0, 1, delivery, 0, 0, "l"});
        _server->Send(Logic::PlayerRoundScore{session(), round, score});
        if (Runner) Runner->OverIsCompleted = _balls.size() >= Mode.NumberOfRounds;
        ball->SetValue(score);
    }

    Tech::Link<Logic::IServer> _server;
    std::vector<Logic::RoundScore> _balls;
    std::uint32_t _over = 1;
};

/// A match between two scripted sides over one server.
struct ScriptedMatch {
    Engine::Ref<ScriptedSide> Human, Bot;
    Engine::Ref<Logic::ClientGameRunner> Runner;

    static Engine::Ref<Logic::PlayerData> player(const std::string& name, Logic::PlayerType type) {
        return std::make_shared<Logic::PlayerData>(name, name, "session of " + name, "", "IN", 10, Logic::PlayerCardDeck::CreateDefaultPlayerDeck(),
                                                   type, -1, Logic::PlayerState::InGame);
    }
    ScriptedMatch(const Engine::Ref<Logic::IServer>& server, Logic::GameMode mode, ScriptedSide::Script human, ScriptedSide::Script bot) {
        Human = Tech::New<ScriptedSide>(player("Asha", Logic::PlayerType::Human), server, std::move(human));
        Bot = Tech::New<ScriptedSide>(player("Bot", Logic::PlayerType::AI), server, std::move(bot));
        Human->Mode = Bot->Mode = mode;
        const auto settings =
            std::make_shared<Logic::GameSettings>(mode, Logic::MetaData::Instance->AllStadiums.front(), Logic::MatchMakingBracketType::Neutral);
        Runner = Tech::New<Logic::ClientGameRunner>(
            settings, server, Logic::GameRunnerSettings{"", {Human, Bot}, Human, std::make_shared<Logic::GameLogger>()}, "Client Game Runner");
        Human->Runner = Runner;
    }
};

/// Plays a match that depends only on the arguments. Returns the score of each ball, the winner, and the deliveries to the human side. Adds the
/// match's simulated duration to `seconds`.
inline std::string PlaySeededMatch(std::uint64_t seed, float ballSeconds, float frame, double* seconds = nullptr) {
    Tech::Random::Seed(seed);
    const auto server = Tech::New<Logic::TutorialLocalServer>();
    const auto script = [](std::uint32_t, std::uint32_t) {
        static constexpr int scores[] = {-2, 0, 1, 2, 3, 4, 6};
        const auto score = scores[Tech::Random::NextInt(0, 7)];
        return Logic::RoundScore{score, score < 0};
    };
    ScriptedMatch match(server, Logic::RoundBasedMode(static_cast<std::uint16_t>(1 + 2 * (seed % 3))), script, script);
    for (const auto& side : {match.Human, match.Bot}) {
        side->PickSlot = [] { return static_cast<std::size_t>(Tech::Random::NextInt(0, 8)); };
        side->BallSeconds = ballSeconds;
        side->PickSeconds = ballSeconds;
    }
    std::string result;
    Ear ear;
    ear.On(match.Runner->PlayerRoundScoreReceived, [&result](const Logic::PlayerData& player, const Logic::RoundScore& ball) {
        result += player.PlayerName[0] + std::to_string(ball.Score) + " ";
    });
    ear.On(match.Runner->GameFinished, [&result](const Logic::EndOfGameData& end) { result += "won by " + end.Winner->PlayerName; });
    match.Runner->LoadGame();
    match.Runner->RunGame();
    constexpr double Longest = 36000; // seconds; a match that hasn't ended by then has stalled
    double played = 0;
    for (; !match.Runner->IsDeleted() && played < Longest; played += frame) Tech::Service::UpdateAll(frame);
    if (seconds) *seconds += played;
    for (const auto& ball : match.Human->Faced) result += " " + ball;
    server->Delete();
    Tech::Service::UpdateAll(frame);
    return result;
}
