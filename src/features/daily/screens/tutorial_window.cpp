#include "features/daily/screens/tutorial_window.h"

#include "features/daily/daily_challenge_context.h"
#include "ui/windows/windows_manager.h"

namespace daily {

void DailyChallengeTutorialWindow::OpenIn(ui::WindowsManager& windows,
                                          const DailyChallengeTutorialSettings& settings) {
  ui::PagedPopupSettings popup{.Card = {.ScreenId = std::string(ScreenIds::Tutorial),
                                        .ClickSound = [] { DailyChallengeContext::Get().Sounds.Click(); }},
                               .FirstPage = settings.CurrentPage};
  for (const engine::Template& page : settings.Pages)
    popup.Pages.push_back({page, static_cast<int>(popup.Pages.size())});
  constexpr bool isPopup = true;
  windows.Open<DailyChallengeTutorialWindow>(std::move(popup), isPopup);
}

}  // namespace daily
