#include "features/seasons/screens/popups/tutorial_popup.h"

#include "features/seasons/screens/event_screen.h"
#include "features/seasons/screens/widgets/pictures_in_turn.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

void LiveOpsTutorialPages::Describe(engine::Fields& fields) {
  fields("variant", Variants);
  fields("chosen", _variant);
}

std::span<const engine::Template> LiveOpsTutorialPages::GetPages() {
  if (Variants.empty()) return {};
  if (_variant < 0 || _variant >= std::ssize(Variants)) _variant = 0;
  return Variants[static_cast<std::size_t>(_variant)].Pages;
}

void LiveOpsEventTutorialPopUpVc::Open(EventScreenSettings settings) {
  _openSettings = settings;
  LiveOpsController& controller = *LiveOpsController::Instance();
  ui::PagedPopupSettings popup{
      .Card = {.ClickSound = [&controller] { controller.PlaySound(SoundPlacement::ButtonClick); }},
      .FirstPage = settings.TargetTutorialPage};
  if (const auto event = controller.CurrentEvent()) {
    CompleteTutorial(*event, settings.IsOnBoarding);
    if (auto record = event->Assets().Load<LiveOpsTutorialPages>())
      for (const engine::Template& page : record->GetPages()) popup.Pages.push_back({page});
  }
  OpenPages(std::move(popup));
}

void LiveOpsEventTutorialPopUpVc::CompleteTutorial(LiveOpsEvent& event, bool isOnBoarding) {
  LiveOpsSubControllerCommonProgress& progress = LiveOpsController::Instance()->CommonProgress();
  _wasCompleted = progress.IsTutorialCompleted(event.EventType());
  if (!_wasCompleted) progress.CompleteTutorial(event.EventType());
  if (isOnBoarding) event.SetCustomValue(LiveOpsEventProgress::Tutorial);
  if (!_wasCompleted) event.ReportOnBoardingStep(OnBoardingStep::TutorialOpened);
}

void LiveOpsEventTutorialPopUpVc::ShowLogic(ui::Action onComplete) {
  PagedPopup::ShowLogic({});
  std::vector<base::Ref<engine::Node>> otherPages;
  for (int page = 0; page < CountPages(); ++page)
    if (page != CurrentPage()) otherPages.emplace_back(PageAt(page));
  Start(LoadPicturesInTurn(node(), std::move(otherPages)));
  ui::Run(onComplete);
}

void LiveOpsEventTutorialPopUpVc::OnPageShown(int page, int) {
  const auto event = LiveOpsController::Instance()->CurrentEvent();
  if (!event || _wasCompleted) return;
  const std::string pageNumber = std::to_string(page + 1);
  event->ReportOnBoardingStep(std::string(OnBoardingStep::TutorialOpened) + "." + pageNumber);
}

void LiveOpsEventTutorialPopUpVc::ClosePopUp() {
  if (!_openSettings) return PagedPopup::ClosePopUp();
  LiveOpsEventScreenBase::ReturnFromPopup(Manager(), {.OpenPlacement = LiveOpsScreenPlacement::Tutorial,
                                                      .CurrentPage = _openSettings->CurrentPage});
}

}  // namespace seasons
