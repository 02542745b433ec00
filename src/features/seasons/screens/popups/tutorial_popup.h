// Explains the current event in a few pages: by itself on the first visit to an event of its kind, later by
// the info button.
#pragma once

#include <span>

#include "features/seasons/wire/terms.h"
#include "ui/popups/paged_popup.h"

namespace seasons {

// A record of the resource pack: <LiveOpsTutorialPages> <variant> <page value="./layouts/…"/> …
struct LiveOpsTutorialPages {
  static constexpr std::string_view RecordName = "LiveOpsTutorialPages";
  struct Variant {
    std::vector<engine::Template> Pages;
    void Describe(engine::Fields& fields) { fields("page", Pages); }
  };
  std::vector<Variant> Variants;

  void Describe(engine::Fields& fields);  // variant (list), chosen
  void SetVariant(int variant) { _variant = variant; }
  std::span<const engine::Template> GetPages();  // of the first variant, when the chosen one is missing
  int GetPagesCount() { return static_cast<int>(GetPages().size()); }

 private:
  int _variant = 0;
};

class LiveOpsEventTutorialPopUpVc final : public ui::PagedPopup, public ui::IOpen<EventScreenSettings> {
 public:
  using PagedPopup::Open;
  void Open(EventScreenSettings settings) override;
  std::string ScreenId() const override { return "event_tutorial_popup"; }
  ui::StatusBarRules GetStatusBarRules() const override { return {.isLightOverDarkGround = true}; }

 private:
  void ShowLogic(ui::Action onComplete) override;
  void OnPageShown(int page, int from) override;
  void ClosePopUp() override;

  std::optional<EventScreenSettings> _openedWith;
  bool _wasCompleted = true;  // before this opening; only the first one is reported
};

}  // namespace seasons
