// The daily challenge's tutorial. It opens when the player first opens the calendar.
#pragma once

#include "ui/popups/paged_popup.h"

namespace daily {

struct DailyChallengeTutorialSettings {
  int CurrentPage = 0;
  std::vector<engine::Template> Pages;
};

class DailyChallengeTutorialWindow final : public ui::PagedPopup, public ui::IOpen<ui::PagedPopupSettings> {
 public:
  static void OpenIn(ui::WindowsManager& windows, const DailyChallengeTutorialSettings& settings);
  void Open(ui::PagedPopupSettings settings) override { OpenPages(std::move(settings)); }
};

}  // namespace daily
