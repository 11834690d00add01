#pragma once
#include "engine/core/app.h"

namespace Logic {

/// Says which build of the app is running. The functions read settings, so the same program can run as any build.
namespace BuildInfo {
/// True for builds for the app stores: production servers, no developer options.
inline bool IsSubmissionBuild() {
    return Engine::Edition::IsStoreBuild();
}
/// True for the partner edition.
inline bool IsKesuBuild() {
    return Engine::Edition::IsPartner();
}
}

}
