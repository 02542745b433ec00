// The daily challenge's win screen. It opens in these steps:
//
//   possibly an advertisement → entrance animation → the star fills → the screen accepts input
//   → animations of the widgets → popups
#pragma once

#include "features/daily/screens/results/win_screen.h"
#include "game/flow/hooks/window_records.h"
#include "platform/ads/interstitial_ad.h"

namespace daily {

class SudokuDailyChallengeWinScreenThemeSupport final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: shadow, rays, altRaysColor, darkRaysColor
  void UpdateViewDependTheme();

 private:
  base::Ref<engine::Graphic> _shadow;
  base::Ref<engine::Graphic> _rays;
  base::Colour _altRaysColor{1, 1, 1, 0.15f};
  base::Colour _darkRaysColor{0.53f, 0.66f, 0.96f, 0.15f};
};

class SudokuDailyChallengeWinScreen final : public DailyChallengeWinScreen,
                                            public ui::IOpen<game::SudokuDailyChallengeWinScreenSettings> {
 public:
  using DailyChallengeWinScreen::Open;
  // Fields, in addition to those of the base class:
  //   theme, toasts
  //   content: hidden during an advertisement
  //   caption: the button's text
  void Describe(engine::Fields& fields) override;
  void Open(game::SudokuDailyChallengeWinScreenSettings levelResult) override;
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  bool OnBackKey() override { return true; }
  engine::Node& ToastContainer() const { return *_toasts; }
  void OpenStatistics();

 private:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnload() override;
  void ShowLogic(ui::Action onComplete) override;
  bool TryConfigureWidget(game::AbstractWidgetController& widget) override;
  void NextLevel() override;
  void PlayOpening(const ui::Action& showLogic, const ui::Action& onComplete);
  void ShowAd(const ui::Action& onClosed);  // calls `onClosed` immediately if there is no advertisement
  void FillStar(ui::Action onFilled);
  void OpenDuePopups();
  void ReportStatisticsClick() const;
  void AnimateWidgets(game::WinScreenWidgets remainingWidgets, ui::Action onComplete);

  base::Ref<SudokuDailyChallengeWinScreenThemeSupport> _theme;
  base::Ref<engine::Node> _content;
  base::Ref<engine::Node> _toasts;
  base::Ref<ui::LocalizedText> _caption;

  game::SudokuDailyChallengeWinScreenSettings _levelResult;
  bool _isFirstShow = true;    // until the opening sequence starts
  bool _arePopupsDue = false;  // once the star is full, until the popups have been opened
  bool _isRatingDue = false;
  bool _hasOpenedStatistics = false;
  platform::InterstitialAd _interstitial;
};

}  // namespace daily
