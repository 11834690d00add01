/*
 * Builds the key of a setting from the edition, the kind of build where it matters, and the name.
 */
#include "logic/core/edition_settings.h"
#include "engine/core/settings.h"
#include "logic/core/build_info.h"

namespace Logic::EditionSettings {

const std::string& Get(const std::string& name, Which edition) {
    // `Other` flips the result: in the standard edition it gives false == false, so the partner's
    // settings are read.
    const bool isPartner = BuildInfo::IsKesuBuild() == (edition == Which::Running);
    return Engine::Config::Get(std::string(isPartner ? "edition.partner." : "edition.standard.") + name);
}

static std::string ofBuild(const char* name) { return std::string(BuildInfo::IsSubmissionBuild() ? "store." : "development.") + name; }

const std::string& ApplicationID(Which edition) { return Get(ofBuild("application_id"), edition); }
const std::string& StoreID(Which edition) { return Get("store.application_id", edition); }
std::string LinkScheme(Which edition) { return Get(ofBuild("scheme"), edition) + "://"; }

}
