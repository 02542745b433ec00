// A lost day, with how far it was solved. Sudoku has a popup of its own for that and never opens this.
#pragma once

#include "features/daily/screens/play_button.h"
#include "features/daily/screens/results/result_screen.h"

namespace daily {

struct DailyChallengeLoseScreenSettings : DailyChallengeGameResultScreenSettings {
  ui::Action OnRestart;
  std::function<bool()> OnCheckForRestart;  // whether the screen may hide itself for that
};

class DailyChallengeLoseScreen final : public DailyChallengeGameResultScreen,
                                       public ui::IOpen<DailyChallengeLoseScreenSettings> {
 public:
  void Describe(engine::Fields& fields) override;  // and: restart, playContent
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

  base::Ref<ui::VardButton> _restart;
  base::Ref<DailyChallengePlayButton> _playContent;
  ui::Action _onRestart;
  std::function<bool()> _mayHideForRestart;
};

}  // namespace daily
