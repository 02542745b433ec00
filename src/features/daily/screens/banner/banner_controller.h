// Today's challenge on the menu. The base says what a press does: it plays the day, after a download if need
// be, or opens the calendar when the day is solved. The heir draws.
#pragma once

#include "engine/canvas/groups.h"
#include "features/daily/packages/failures.h"
#include "features/daily/screens/play_button.h"
#include "features/daily/screens/small_views.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace daily {

struct DailyChallengeContext;

class DailyChallengeAbstractBanner : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // button, playContent

  void OnInitialize();
  void Subscribe(ui::Action closeProjectUi, ui::WindowsManager& windows);
  void Unsubscribe();
  void Show();
  void Hide();  // also ends the wait for a download

  base::Signal<bool> OnBannerClick;  // whether it opens the calendar

 protected:
  virtual void UpdateView(float progress) = 0;
  DailyChallengePlayButton& PlayContent() const { return *_playContent; }

 private:
  void Redraw();
  void CheckBannerState();
  void BannerClick();
  void PlayToday();
  void WaitForDownload();
  void EndWait();
  void GiveUp(const DailyChallengeVardPopupData& popup, const core::IFallbackData* failure);

  base::Ref<ui::VardButton> _button;
  base::Ref<DailyChallengePlayButton> _playContent;

  DailyChallengeContext* _context = nullptr;  // outlives the menu
  ui::Action _closeProjectUi;
  base::Ref<ui::WindowsManager> _windows;
  base::Scope _wait;
  base::Scope _whileShown;
  base::Scope _input;
};

class DailyChallengeBannerController final : public DailyChallengeAbstractBanner {
 public:
  void Describe(engine::Fields& fields) override;  // and: date, caption, pill, star, ring

 private:
  void UpdateView(float progress) override;
  void FitCaption();
  void OnRectChanged() override { FitCaption(); }

  base::Ref<ui::LocalizedText> _date;
  base::Ref<ui::LocalizedText> _caption;
  base::Ref<engine::Image> _pill;
  base::Ref<engine::Image> _star;
  base::Ref<DailyChallengeProgressRing> _ring;
};

}  // namespace daily
