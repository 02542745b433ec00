// The tutorial popup, the reward popup and the finish popup, which all live events share. EventsUi opens
// them.
#pragma once

#include "ui/popups/finish_popup.h"
#include "ui/popups/paged_popup.h"
#include "ui/windows/windows_manager.h"

namespace events {

class CommonPagedPopupVc : public ui::PagedPopup, public ui::IOpen<ui::PagedPopupSettings> {
 public:
  void Open(ui::PagedPopupSettings settings) final { OpenPages(std::move(settings)); }
  ui::StatusBarRules GetStatusBarRules() const final { return {.isLightOverDarkBackground = true}; }
};
class CommonTutorialPopupVc final : public CommonPagedPopupVc {};
class CommonRewardPopupVc final : public CommonPagedPopupVc {};

class CommonFinishPopupVc final : public ui::FinishPopup, public ui::IOpen<ui::FinishPopupSettings> {
 public:
  void Open(ui::FinishPopupSettings settings) override { OpenFinish(std::move(settings)); }
  ui::StatusBarRules GetStatusBarRules() const override { return {.restoresStyleOnClose = true}; }
};

// Returns true if the topmost window is one of these. `windows` may be null.
template <class... Windows>
bool IsOnTop(const ui::WindowsManager* windows) {
  const ui::IWindowController* top = windows ? windows->GetTop() : nullptr;
  return (dynamic_cast<const Windows*>(top) || ...);
}

}  // namespace events
