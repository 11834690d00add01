#pragma once
#include "logic/networking/match_packets.h"
#include <algorithm>

namespace Logic {

/// What is news of the opponent's overs. After a return to the room packets may come a second time, and a copy from a tied over would decide
/// its super ball. An over's end brings its balls, each later one of the same over exactly one super ball more. What he has told of a ball
/// stays: the end only fills in those that never came.
class OverNews {
public:
    void Hear(const PlayerRoundScore& ball) { _told.push_back(ball); }
    /// False: no news. Else the end has what counts.
    bool Take(EndOfPlayerOver& end, std::uint32_t currentOver, std::size_t ballsAnOver) {
        const auto told = std::exchange(_told, {}); // balls that come before a copy of an end are copies as well
        auto& balls = end.PlayerRoundScores;
        const std::size_t known = _over == end.OverNumber ? _balls.size() : 0;
        if (end.OverNumber != currentOver || balls.size() <= known || balls.size() > (known == 0 ? ballsAnOver : known + 1)) return false;
        if (known == 0) balls.resize(ballsAnOver);
        std::copy_n(_balls.begin(), known, balls.begin());
        for (std::size_t i = known; i < balls.size(); ++i) {
            const bool isSuperBall = known > 0; // the only one since the last end, and its number begins again
            const auto own = std::ranges::find_if(told, [&](const auto& ball) { return isSuperBall || ball.RoundNumber == i + 1; });
            if (own != told.end()) balls[i] = own->RoundScore;
        }
        _over = end.OverNumber;
        _balls = balls;
        _mayGoOn = true;
        return true;
    }
    /// Once after each end.
    bool IsNews(const ReadyToContinueGame& ready) { return ready.OverNumber == _over && std::exchange(_mayGoOn, false); }

private:
    std::uint32_t _over = 0;
    std::vector<RoundScore> _balls;
    /// Since the last end.
    std::vector<PlayerRoundScore> _told;
    bool _mayGoOn = false;
};

}
