#pragma once

namespace OrvaneFramework {

/// Marks what a screen and others share. One object of each type, for the whole run.
struct IScreenModel {
    virtual ~IScreenModel() = default;
};

}
