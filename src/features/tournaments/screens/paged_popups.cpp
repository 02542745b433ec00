#include "features/tournaments/screens/paged_popups.h"

#include "engine/content/assets.h"
#include "engine/engine.h"
#include "features/tournaments/screens/award_page_view.h"

namespace tournaments {

void TournamentsTutorialPopUpVc::OnOpen() {
  TournamentsSlidedPopUpVcBase::OnOpen();
  constexpr int FirstStep = 1;
  if (IsSettingsValid())
    TournamentsAnalytics::TournamentScreenWithStep(TournamentName(), PopupType::tr_onboarding,
                                                   Settings().Placement, FirstStep);
}

void TournamentsTutorialPopUpVc::SendOnBoardingStep(int stepNumber, int fromPage) {
  const bool hasTurnedPage = ReportPageTurn(PopupType::tr_onboarding, stepNumber, fromPage);
  if (hasTurnedPage)
    TournamentsAnalytics::TournamentScreenWithStep(TournamentName(), PopupType::tr_onboarding,
                                                   Settings().Placement, stepNumber);
}

void TournamentsTutorialPopUpVc::ClosePopUp() {
  if (IsSettingsValid())
    TournamentsAnalytics::TournamentScreenActionWithStep(TournamentName(), PopupType::tr_onboarding,
                                                         CloseAction::ok, CountPages());
  CardPopup::ClosePopUp();
}

// --- several trophies

bool TournamentsFinishedWithAwards::IsSettingsValid() const {
  return TournamentsSlidedPopUpVcBase::IsSettingsValid() && Settings().Tournament->HasAchievements() &&
         !Settings().Medals.empty();
}

void TournamentsFinishedWithAwards::OnOpen() {
  TournamentsSlidedPopUpVcBase::OnOpen();
  if (IsSettingsValid())
    TournamentsAnalytics::TournamentScreen(TournamentName(), PopupType::tr_event_reward,
                                           Settings().Placement);
}

// Loads the picture for each page. The pictures are released when their pages are destroyed.
void TournamentsFinishedWithAwards::ShowLogic(ui::Action onComplete) {
  TournamentsSlidedPopUpVcBase::ShowLogic({});
  const int medalCount =
      IsSettingsValid() ? std::min(CountPages(), static_cast<int>(Settings().Medals.size())) : 0;
  for (int page = 0; page < medalCount; ++page)
    if (auto* view = PageAt(page).GetInChildren<TournamentsAwardPageView>())
      view->Load(_controller->AwardsController(), Settings().Medals[page]);
  ui::Run(onComplete);
}

void TournamentsFinishedWithAwards::ClosePopUp() {
  if (IsSettingsValid())
    TournamentsAnalytics::TournamentScreenAction(TournamentName(), PopupType::tr_event_reward,
                                                 CloseAction::collect);
  CardPopup::ClosePopUp();
}

// --- slides of the tutorial

void TutorialSlideConfigurator::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("index", _slideIndex);
  fields("image", _image);
  fields("stars", _spriteStars);
  fields("cup", _spriteCup);
}

void TutorialSlideConfigurator::OnCreate() {
  const TournamentsController* controller = TournamentsController::Instance();
  if (!controller) return;
  const TournamentsSettings& settings = controller->Settings();
  const auto& keys = settings.TutorialDescKey;
  const bool hasText = _slideIndex >= 0 && _slideIndex < std::ssize(keys) && !keys[_slideIndex].empty();
  if (hasText) _text->SetKey(keys[_slideIndex]);
  const bool showsStars = settings.TutorialIsStars || _spriteCup.Name().empty();
  _image->SetPicture(showsStars ? _spriteStars : _spriteCup);
}

void TutorialSlideConfigurator::OnDestroy() {
  if (_image && !_image->PictureName().empty()) engine().GetAssets().Unload(_image->PictureName());
}

}  // namespace tournaments
