// Explains the current event on a few pages. The popup opens automatically once for each type of event, and
// later whenever the player taps the info button.
#pragma once

#include <span>

#include "features/seasons/live_ops_controller.h"
#include "features/seasons/presentation.h"
#include "ui/popups/paged_popup.h"

namespace seasons {

// A record in the event's resource pack that lists the tutorial's pages:
//
//   <LiveOpsTutorialPages> <variant> <page value="./layouts/…"/> …
struct LiveOpsTutorialPages {
  static constexpr std::string_view RecordName = "LiveOpsTutorialPages";
  struct Variant {
    std::vector<engine::Template> Pages;
    void Describe(engine::Fields& fields) { fields("page", Pages); }
  };
  std::vector<Variant> Variants;

  void Describe(engine::Fields& fields);  // Fields: variant (a list), chosen
  void SetVariant(int variant) { _variant = variant; }
  // Returns the pages of the chosen variant, or of the first one if the chosen one doesn't exist.
  std::span<const engine::Template> GetPages() const;
  int GetPagesCount() const { return static_cast<int>(GetPages().size()); }

 private:
  int _variant = 0;
};

class LiveOpsEventTutorialPopUpVc final : public ui::PagedPopup, public ui::IOpen<EventScreenSettings> {
 public:
  void Open(EventScreenSettings settings) override;
  std::string ScreenId() const override { return "event_tutorial_popup"; }
  ui::StatusBarRules GetStatusBarRules() const override { return {.isLightOverDarkBackground = true}; }

 private:
  void OnInit() override;
  void CompleteTutorial(LiveOpsEvent& event, bool isOnBoarding);
  void ShowLogic(ui::Action onComplete) override;
  void OnPageShown(int page, int from) override;
  void ClosePopUp() override;

  base::Ref<LiveOpsController> _controller;
  int _returnPage = -1;            // the page of the event's screen that is shown afterwards
  bool _isShownFirstTime = false;  // only then, the pages are reported to analytics
};

}  // namespace seasons
