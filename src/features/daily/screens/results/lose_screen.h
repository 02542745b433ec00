// The screen after a lost daily challenge. Not used by this game, which shows a popup instead.
#pragma once

#include "features/daily/screens/play_button.h"
#include "features/daily/screens/results/result_screen.h"

namespace daily {

struct DailyChallengeLoseScreenSettings : DailyChallengeGameResultScreenSettings {
  ui::Action OnRestart;
  std::function<bool()> OnCheckForRestart;  // returns whether the screen may close before the restart
};

class DailyChallengeLoseScreen final : public DailyChallengeGameResultScreen,
                                       public ui::IOpen<DailyChallengeLoseScreenSettings> {
 public:
  // Fields, in addition to those of the base class: restart, playContent.
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override;
  void Open(DailyChallengeLoseScreenSettings settings) override;
  bool OnBackKey() override;

 private:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void ShowLogic(ui::Action onComplete) override;
  void HideLogic(ui::Action onComplete) override;
  void NextLevel() override { GoToCalendar(LoseScreenAction::calendar); }
  void GoToCalendar(LoseScreenAction action);
  void OnRestart();

  base::Ref<ui::VardButton> _restartButton;
  base::Ref<DailyChallengePlayButton> _playButtonContent;
  ui::Action _onRestart;
  std::function<bool()> _mayCloseForRestart;
};

}  // namespace daily
