#pragma once
#include "logic/networking/match_packets.h"

namespace Logic {

/// Which ends of overs are news. After a return to the room packets may come a second time, and a copy from a tied over would decide its
/// super ball. An over's end brings its balls, each later one of the same over exactly one super ball more.
class OverNews {
public:
    bool IsNews(const EndOfPlayerOver& end, std::uint32_t currentOver, std::size_t ballsAnOver) {
        const std::size_t balls = end.PlayerRoundScores.size(), known = _over == end.OverNumber ? _balls : 0;
        if (end.OverNumber != currentOver || balls <= known || balls > (known == 0 ? ballsAnOver : known + 1)) return false;
        _over = end.OverNumber;
        _balls = balls;
        _mayGoOn = true;
        return true;
    }
    /// Once after each end.
    bool IsNews(const ReadyToContinueGame& ready) { return ready.OverNumber == _over && std::exchange(_mayGoOn, false); }

private:
    std::uint32_t _over = 0;
    std::size_t _balls = 0;
    bool _mayGoOn = false;
};

}
