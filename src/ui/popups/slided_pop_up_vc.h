// A PagedPopup with additional settings, for example for a tutorial. It also reports each page change for
// analytics.
//
//   struct TutorialSettings : ui::PagesSettings { … };
//   class TutorialPopup final : public ui::SlidedPopUpVc<TutorialSettings> {
//     std::string ScreenId() const override { return "tutorial"; }
//     void SendOnBoardingStep(int stepNumber, int fromPage) override { … }
//   };
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "ui/popups/paged_popup.h"

namespace ui {

// Loaded from a settings file: <SlidedPages> <page id="1" page="layouts/…"/> … </SlidedPages>
struct SlidedPages {
  static constexpr std::string_view RecordName = "SlidedPages";
  using TutorialPage = PopupPage;
  std::vector<TutorialPage> Pages;
  void Describe(engine::Fields& fields) { fields("page", Pages); }
};

struct PagesSettings {
  SlidedPages Pages;
};

template <class T>
class SlidedPopUpVc : public PagedPopup, public IOpen<T> {
 public:
  void Open(T value) override {
    _uiScreenSettings = std::move(value);
    OpenPages({.Pages = _uiScreenSettings->Pages.Pages});
    OnOpen();
  }

 protected:
  // Available from Open until the popup has closed, even while another popup covers it.
  const T& Settings() const { return _uiScreenSettings.value(); }
  virtual bool IsSettingsValid() const { return _uiScreenSettings.has_value(); }

  virtual void OnOpen() {}
  // Called whenever the page changes, and sometimes again for the same page, but not when the popup opens.
  // Page numbers are 1-based.
  virtual void SendOnBoardingStep(int stepNumber, int fromPage) = 0;

  void ShowLogic(Action onComplete) override {
    _isOpening = true;
    PagedPopup::ShowLogic({});
    _isOpening = false;
    Run(onComplete);
  }
  void OnPageShown(int page, int from) override {
    if (!_isOpening) SendOnBoardingStep(page + 1, from + 1);
  }
  void AfterHide() override {
    if (!IsShown()) _uiScreenSettings.reset();
  }

 private:
  std::optional<T> _uiScreenSettings;
  bool _isOpening = false;
};

}  // namespace ui
