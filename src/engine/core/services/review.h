#pragma once
#include "engine/core/task.h"

namespace Engine {

/// The store's own question for a rating. Each step ends with none or with a named error.
class Review {
public:
    virtual ~Review() = default;
    virtual Task<> Request() = 0;
    virtual Task<> Launch() = 0;
};

/// Names that players give themselves.
class WordFilter {
public:
    virtual ~WordFilter() = default;
    virtual bool HasBadWord(const std::string& text) const = 0;
    virtual std::string Replace(const std::string& text) const = 0;
};

}
