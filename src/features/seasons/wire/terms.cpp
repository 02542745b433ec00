/*
 * Translates the place from which an event's screen was opened into the value used in analytics,
 * by searching a small constant table.
 */
#include "features/seasons/wire/terms.h"

#include <stdexcept>

namespace seasons {

OpenPlacement GetAnalytics(LiveOpsScreenPlacement placement) {
  using enum LiveOpsScreenPlacement;
  // Tutorial and RewardPopup map to none explicitly. A placement without a row makes the function
  // throw, so a new one needs a row here.
  constexpr std::pair<LiveOpsScreenPlacement, OpenPlacement> Placements[]{
      {Tutorial, OpenPlacement::none},
      {RewardPopup, OpenPlacement::none},
      {GameScreen, OpenPlacement::g_event_gamescreen},
      {WinScreen, OpenPlacement::g_event_winscreen},
      {Banner, OpenPlacement::g_event_banner_active},
      {LoseScreen, OpenPlacement::g_event_losescreen},
      {Deeplink, OpenPlacement::g_event_deeplink}};
  for (const auto& [screenPlacement, analyticsPlacement] : Placements)
    if (screenPlacement == placement) return analyticsPlacement;
  throw std::out_of_range("placement");
}

}  // namespace seasons
