#pragma once
#include "engine/core/app.h"

namespace Logic {

/// Which build this is. Both are settings, so every run can be either.
namespace BuildInfo {
/// The builds that ship: production addresses, no developer hooks.
inline bool IsSubmissionBuild() {
    return Engine::Edition::IsStoreBuild();
}
/// The partner edition.
inline bool IsKesuBuild() {
    return Engine::Edition::IsPartner();
}
}

}
