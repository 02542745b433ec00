// Names for arguments that would otherwise be a plain true or false.
#pragma once

namespace seasons {

inline constexpr bool Animated = true;
inline constexpr bool NotAnimated = false;
inline constexpr bool AndHide = true;

}  // namespace seasons
