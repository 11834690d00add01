#pragma once
#include <string>

/// Settings that differ between the standard edition and the partner edition, from config/editions.conf.
namespace Logic::EditionSettings {

enum class Which { Running, Other };

/// Returns a setting, such as "web_page".
const std::string& Get(const std::string& name, Which edition = Which::Running);
/// The app's id on the phone. Development builds have a different id, so that they can be installed beside the app from the store.
const std::string& ApplicationID(Which edition = Which::Running);
/// The app's id in the store. Development builds also return the id of the app from the store.
const std::string& StoreID(Which edition = Which::Running);
/// Prefix of links that open the edition's app, such as "wendrocktarvel://".
std::string LinkScheme(Which edition = Which::Running);

}
