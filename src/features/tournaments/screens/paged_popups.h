// Popups with several pages: the tutorial, and the popup for several trophies.
#pragma once

#include "engine/draw/image.h"
#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/ui_settings.h"
#include "features/tournaments/tournaments_controller.h"
#include "ui/texts/localized_text.h"

namespace tournaments {

template <class T>
class TournamentsSlidedPopUpVcBase : public ui::SlidedPopUpVc<T> {
  using Base = ui::SlidedPopUpVc<T>;

 protected:
  bool IsSettingsValid() const override { return Base::IsSettingsValid() && this->Settings().Tournament; }
  void OnOpen() override { this->node().SetOrder(this->Settings().SortingOrder.value_or(0)); }
  void RequestButtonSound() override { _controller->RequestClickSound(); }
  void AfterHide() override {
    if (_controller && !this->IsShown() && Base::IsSettingsValid())
      _controller->RunInNextFrame(this->Settings().OnClose);
    Base::AfterHide();
  }

  const std::string& TournamentName() const { return this->Settings().Tournament->Name(); }
  // Reports to analytics that the player has turned a page. Returns false if there is nothing to report.
  bool ReportPageTurn(PopupType screen, int step, int previousStep) const {
    if (step == previousStep || !this->IsSettingsValid()) return false;
    TournamentsAnalytics::TournamentScreenActionWithStep(
        TournamentName(), screen, previousStep < step ? CloseAction::continue_ : CloseAction::back,
        previousStep);
    return true;
  }

  const base::Ref<TournamentsController> _controller = TournamentsController::Instance();
};

class TournamentsTutorialPopUpVc final : public TournamentsSlidedPopUpVcBase<TournamentWithStepsSettings> {
 public:
  std::string ScreenId() const override { return "tournaments_tutorial_popup"; }

 private:
  void OnOpen() override;
  void SendOnBoardingStep(int stepNumber, int fromPage) override;
  void ClosePopUp() override;
};

class TournamentsFinishedWithAwards final
    : public TournamentsSlidedPopUpVcBase<TournamentAwardsPopUpSettings> {
 public:
  std::string ScreenId() const override { return "tournaments_finish_awards"; }

 private:
  bool IsSettingsValid() const override;
  void OnOpen() override;
  void ShowLogic(ui::Action onComplete) override;
  void SendOnBoardingStep(int stepNumber, int fromPage) override {
    ReportPageTurn(PopupType::tr_event_reward, stepNumber, fromPage);
  }
  void ClosePopUp() override;
};

// Sets the text and picture of a tutorial slide. The tournament settings contain the text's key, and whether
// to show the picture with stars or the one with a cup.
class TutorialSlideConfigurator final : public engine::Component {
 public:
  // Fields: text, index, image, stars, cup (if empty, the stars are shown)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnDestroy() override;

 private:
  base::Ref<ui::LocalizedText> _text;
  int _slideIndex = 0;
  base::Ref<engine::Image> _image;
  engine::Asset<engine::Picture> _spriteStars;
  engine::Asset<engine::Picture> _spriteCup;
};

}  // namespace tournaments
