#pragma once
#include <string>

/// What the two editions have of their own; config/editions.conf says what.
namespace Logic::EditionSettings {

enum class Which { Running, Other };

/// A text such as "web_page".
const std::string& Get(const std::string& name, Which edition = Which::Running);
/// By which the phone knows the app; those who develop have another one beside the store's.
const std::string& ApplicationID(Which edition = Which::Running);
/// The id that the store's page has, whatever build runs.
const std::string& StoreID(Which edition = Which::Running);
/// Links that begin with it open the edition's app: "wendrocktarvel://"
std::string LinkScheme(Which edition = Which::Running);

}
