#pragma once

/// Which sign-ins the screens offer beside the social network.
namespace Logic::UserLoginUtility {

inline constexpr bool UseGamesServiceLogin = true;
inline constexpr bool UseAppleLogin = false;

}
