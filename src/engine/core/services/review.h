#pragma once
#include "engine/core/task.h"

namespace Engine {

/// The app store's dialog that asks for a rating.
class Review {
public:
    virtual ~Review() = default;
    virtual Task<> Request() = 0;
    virtual Task<> Launch() = 0;
};

/// Finds bad words in names chosen by players.
class WordFilter {
public:
    virtual ~WordFilter() = default;
    virtual bool HasBadWord(const std::string& text) const = 0;
    virtual std::string Replace(const std::string& text) const = 0;
};

}
