#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "view/game/cricketers/batting_action_object.h"
#include "view/game/cricketers/cricketer.h"

using namespace Engine;
using View::Cricketer;

namespace {

constexpr int Pages = 12;
constexpr float FromTheSide = 215; // rotation in degrees; 180: the figure faces the camera

/// Shows all cricketers and many animations, one page per second. This command writes an image of each page:
///     ./play --show cricketer --picture cricketer.png --every 1 --seconds 12 --size 1600x1100
class CricketerSheet final : public Component {
    void OnCreate() override {
        _time = static_cast<float>(_first);
        OnFrame(0);
    }

    void OnFrame(float seconds) override {
        _time += seconds;
        const int page = static_cast<int>(_time + 0.01f) % Pages; // a rounding error must not delay the next page
        if (std::exchange(_page, page) == page) return;
        if (_all) _all.Destroy();
        _all = Scenes::Create("Page");
        switch (page) {
        case 0: return cards(false);
        case 1: return cards(true);
        case 2: return strokes({101, 102, 103, 104, 105, 106, 201});
        case 3: return strokes({202, 203, 204, 205, 206, 207, 208});
        case 4: return moves("Bowler", {"501_fast", "502_medium", "503_slow", "504_finger_spin", "505_wrist_spin"}, 2.75f, 3.65f, 90);
        case 5: return moves("Batter", {"body_blow_401", "body_blow_402", "body_blow_403", "no_shot", "idle_301", "idle_302", "idle_303"}, 0, 1.2f);
        case 6: return moves("Batter", {"win_601", "win_602", "win_603", "win_604", "loss_702", "loss_703", "menu_701"}, 0, 2);
        // Cases 7 to 9 show the batter as the camera on the bowler's side sees him.
        case 7: return moves("Batter", {"missed_0", "missed_1", "missed_2", "missed_3", "out_0", "out_1", "out_2"}, 0, 4, -120);
        case 8: return moves("Batter", {"hit_six_0", "hit_six_1", "hit_six_2", "hit_four_0", "hit_four_1", "hit_four_2"}, 0, 3, -120);
        case 9: return moves("Batter", {"hit_runs_0", "hit_runs_1", "hit_runs_2", "waits_0", "waits_1", "waits_2"}, 0, 3, -120);
        // Cases 10 and 11 show how the bowler and the batter's partner react to a ball.
        case 10: return moves("Bowler", {"dives_right", "dives_left", "reaches_right", "groans_right", "follows_right", "fist", "celebrate"}, 0, 2, 180);
        case 11: return moves("Batter", {"partner_lifts", "partner_ducks", "partner_stays", "partner_six", "partner_four"}, 0, 1.6f);
        }
    }

    /// Shows the cricketers of all cards. `asPortraits`: true shows them as on their cards, false from head to toe. Bowlers' cards show bowlers.
    void cards(bool asPortraits) {
        const int inRow = asPortraits ? 7 : 10;
        const auto& looks = Assets::LoadNow<View::CricketerLooks>("Figures/Cards")->All();
        const int rows = (static_cast<int>(looks.size()) + inRow - 1) / inRow;
        for (int row = 0; row < rows; ++row) {
            strip(row, rows, asPortraits ? 1.50f : 0.98f, asPortraits ? 0.95f : 2.15f);
            for (int i = 0; i < inRow && row * inRow + i < static_cast<int>(looks.size()); ++i) {
                const auto& look = *looks[static_cast<std::size_t>(row * inRow + i)];
                const auto one = figure(look.IsShownBowling() ? "Bowler" : "Batter", look.Card, row, column(i, inRow), 180);
                if (asPortraits) {
                    one.Get<Cricketer>()->PoseForPortrait();
                    one.SetPosition(one.Position() + Vector3{0, 1.62f - one.Get<Cricketer>()->Face().Y, 0});
                } else one.Get<Animator>()->Play(look.IsShownBowling() ? "watch" : "menu_703", 0, 0.5f);
            }
        }
    }

    /// Shows one swing per row, from 0.27 s before to 0.45 s after the contact, with a ball that fits. The fourth figure hits the ball.
    void strokes(const std::vector<int>& swings) {
        constexpr int InRow = 9, Hitting = 3; // `Hitting`: index of the figure that hits the ball
        constexpr float Step = 0.09f; // seconds between two figures
        MeshBuilder b;
        b.Tint = {0.9f, 0.1f, 0.1f};
        b.Ball(0.05f);
        const auto round = b.Take();
        for (int row = 0; row < static_cast<int>(swings.size()); ++row) {
            const int swing = swings[static_cast<std::size_t>(row)];
            strip(row, static_cast<int>(swings.size()), 1.0f, 2.2f);
            const Logic::BowlingAction* ball = ballFor(swing);
            for (int i = 0; i < InRow; ++i) {
                const float untilStruck = static_cast<float>(Hitting - i) * Step;
                const auto one = figure("Batter", batterOf(row), row, column(i, InRow), FromTheSide);
                pose(one, "swing_" + std::to_string(swing), Cricketer::StruckAt - untilStruck);
                if (!ball) continue;
                // The ball meets the bat where it does in a match. There, the batter is at `InMatch`, turned by -90 degrees.
                constexpr Vector3 InMatch{0.23f, 0, 19.3f};
                const Vector3 release = Logic::BallFlight::ReleasePoint(ball->BallHand, ball->DeliveryApproach);
                const Vector3 atBat = Logic::BallFlight::PlaceAt(*ball, release, Logic::TimingOf(ball->DeliverySpeed).BallBatTime);
                const Vector3 contact = one.Position() + Quaternion::FromAngles({0, FromTheSide + 90, 0}) * (atBat - InMatch);
                one.Get<Cricketer>()->ReachFor(contact, untilStruck);
                if (i != Hitting) continue;
                const auto seen = Scenes::Create("Ball", _all);
                seen.Add<MeshRenderer>()->Shape = round;
                seen.SetLayer(row);
                seen.SetPosition(contact);
            }
        }
    }

    static const Logic::BowlingAction* ballFor(int swing) {
        for (const std::string folder : {"Game/BattingActions", "Game/BattingActions/Alternate_Shots"})
            for (const std::string& file : Files::List(Assets::Folder() + "/data/" + folder)) {
                if (!file.starts_with("CricketShot_" + std::to_string(swing)) || file.find("_RH_") == std::string::npos) continue;
                const auto shot = Assets::LoadNow<View::ShotObject>(folder + "/" + file.substr(0, file.size() - 4))->Shot();
                for (const auto& [key, ball] : Logic::AllBowlingFlights::BowlingFlights())
                    if (ball.BatterHand == shot->BatActionHandedness &&
                        ball.BattingStrikeZone == Logic::NewBattingStrikeZone{shot->HorizontalStrikeZone, shot->VerticalStrikeZone})
                        return &ball;
            }
        return nullptr;
    }

    /// Shows one animation per row, from the time `from` to the time `to`, in seconds.
    void moves(const std::string& role, const std::vector<std::string>& names, float from, float to, float turn = FromTheSide) {
        constexpr int InRow = 10;
        for (int row = 0; row < static_cast<int>(names.size()); ++row) {
            strip(row, static_cast<int>(names.size()), 1.05f, 2.5f);
            for (int i = 0; i < InRow; ++i) {
                const auto one = figure(role, role == "Bowler" ? bowlerOf(row) : batterOf(row), row, column(i, InRow), turn);
                pose(one, names[static_cast<std::size_t>(row)], from + (to - from) * static_cast<float>(i) / (InRow - 1));
            }
        }
    }

    /// Return the card of the batter or bowler in a row. Each row shows another cricketer.
    static int batterOf(int row) { return 2 + row * 3; }
    static int bowlerOf(int row) { return 38 + row; }

    /// Returns the x position of a figure in the row that `strip` has added last. `inRow`: the number of figures in the row.
    float column(int i, int inRow) const { return (static_cast<float>(i) - static_cast<float>(inRow - 1) / 2) * _width / static_cast<float>(inRow); }

    /// Stops an animation of the figure at this time.
    static void pose(const SceneObject& one, const std::string& move, float seconds) {
        const auto animator = one.Get<Animator>();
        animator->Play(move); // so that `Length` returns the length of this animation
        animator->Play(move, 0, seconds / animator->Length());
        animator->Speed = 0;
    }

    /// Batters wear the own team's clothes, and bowlers are shown in the clothes of both teams.
    SceneObject figure(const std::string& role, int card, int layer, float x, float turn) {
        const auto object = Scenes::Create(Template::Read("Figure\n  Cricketer\n    Role = " + role +
                                                              "\n    Team = " + (card % 2 || role == "Batter" ? "Mine" : "Theirs") +
                                                              "\n    Card = " + std::to_string(card) + "\n",
                                                          "show"),
                                           _all);
        object.SetLayer(layer);
        object.SetPosition({x, 0, 0});
        object.SetAngles({0, turn, 0});
        return object;
    }

    /// Adds a row to the screen, with its own camera and ground. Shows `height` metres, centred at the height `middle`, and sets `_width`.
    void strip(int row, int rows, float middle, float height) {
        const Vector2 screen = Display().Size;
        _width = height * screen.X / (screen.Y / static_cast<float>(rows));
        const auto camera = Scenes::Create("Camera", _all).Add<Camera>();
        constexpr float Away = 45;
        camera->SetFieldOfView(2 * std::atan(height / 2 / Away) / DegreesToRadians);
        camera->Object().SetPosition({0, middle + 4, -Away});
        camera->Object().LookAt({0, middle, 0});
        camera->SetArea({0, 1 - static_cast<float>(row + 1) / static_cast<float>(rows), 1, 1 / static_cast<float>(rows)});
        for (int other = 0; other < rows; ++other) camera->SetLayer(other, other == row);
        MeshBuilder b;
        b.Tint = {0.34f, 0.60f, 0.28f};
        b.Sheet({-40, 0, -20}, {80, 0, 0}, {0, 0, 80});
        const auto ground = Scenes::Create("Ground", _all);
        ground.Add<MeshRenderer>()->Shape = b.Take();
        ground.SetLayer(row);
    }

    Field<int> _first{this, "Page", 0};
    SceneObject _all;
    float _time = 0;
    float _width = 0; // metres that a row shows from left to right
    int _page = -1;
};

const Components::Known<CricketerSheet> knownSheet("CricketerSheet");

void open(int page) { Scenes::Create(Template::Read("Sheet\n  CricketerSheet\n    Page = " + std::to_string(page) + "\n", "show")); }

const Host::Show cricketer("cricketer", "all cricketers and their main moves, one page per second; cricketer2 begins with the second page, and so on",
                           [] { open(0); });
const std::vector<Host::Show> cricketerShows = [] {
    std::vector<Host::Show> shows;
    for (int page = 2; page <= Pages; ++page) shows.emplace_back("cricketer" + std::to_string(page), "", [page] { open(page - 1); });
    return shows;
}();

}
