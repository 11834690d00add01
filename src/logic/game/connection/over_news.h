#pragma once
#include "logic/networking/match_packets.h"
#include <algorithm>

namespace Logic {

/// Detects duplicates among the packets about the opponent's overs. After a reconnect, packets can arrive again, and a duplicate `EndOfPlayerOver` of
/// a tied over would decide its super ball. The first `EndOfPlayerOver` of an over contains all its balls. Each later packet for the same over adds
/// exactly one super ball. If the score of a single ball has already arrived, it is kept: `EndOfPlayerOver` only adds missing scores.
class OverNews {
public:
    void Hear(const PlayerRoundScore& ball) { _told.push_back(ball); }
    /// Returns false if `end` must be ignored. Otherwise, scores that arrived earlier for the same balls replace those in `end`.
    bool Take(EndOfPlayerOver& end, std::uint32_t currentOver, std::size_t ballsAnOver) {
        // always cleared: if `end` is a duplicate, the balls that arrived before it are duplicates as well
        const auto told = std::exchange(_told, {});
        auto& balls = end.PlayerRoundScores;
        const std::size_t known = _over == end.OverNumber ? _balls.size() : 0;
        if (end.OverNumber != currentOver || balls.size() <= known || balls.size() > (known == 0 ? ballsAnOver : known + 1)) return false;
        if (known == 0) balls.resize(ballsAnOver);
        std::copy_n(_balls.begin(), known, balls.begin());
        for (std::size_t i = known; i < balls.size(); ++i) {
            const bool isSuperBall = known > 0; // the only ball since the last `EndOfPlayerOver`; its number isn't i + 1
            const auto own = std::ranges::find_if(told, [&](const auto& ball) { return isSuperBall || ball.RoundNumber == i + 1; });
            if (own != told.end()) balls[i] = own->RoundScore;
        }
        _over = end.OverNumber;
        _balls = balls;
        _mayGoOn = true;
        return true;
    }
    /// Returns true for the first `ReadyToContinueGame` after each accepted `EndOfPlayerOver`, and false for duplicates.
    bool IsNews(const ReadyToContinueGame& ready) { return ready.OverNumber == _over && std::exchange(_mayGoOn, false); }

private:
    std::uint32_t _over = 0;
    std::vector<RoundScore> _balls;
    /// The opponent's balls that have arrived since the last `EndOfPlayerOver`.
    std::vector<PlayerRoundScore> _told;
    bool _mayGoOn = false;
};

}
