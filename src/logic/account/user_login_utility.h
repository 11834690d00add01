#pragma once

/// Selects which sign-in services the screens offer in addition to the social network.
namespace Logic::UserLoginUtility {

inline constexpr bool UseGamesServiceLogin = true;
inline constexpr bool UseAppleLogin = false;

}
