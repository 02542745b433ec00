/*
 * Opens the tutorial of the current event with the pages listed in the event's resource pack.
 * Open() marks the tutorial as completed as soon as it opens, not when the last page is reached.
 * CompleteTutorial() also remembers whether this was the first time, and OnPageShown() relies on
 * that to report pages. Closing leads to the event's screen, on the page that Open() was given.
 */
#include "features/seasons/screens/popups/tutorial_popup.h"

#include "features/seasons/screens/event_screen.h"
#include "features/seasons/screens/widgets/pictures_in_turn.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

void LiveOpsTutorialPages::Describe(engine::Fields& fields) {
  fields("variant", Variants);
  fields("chosen", _variant);
}

std::span<const engine::Template> LiveOpsTutorialPages::GetPages() const {
  if (Variants.empty()) return {};
  // With two variants, a choice of 2 or -1 falls back to variant 0. The returned span points into
  // Variants, so it is valid only while the record lives and the list stays unchanged.
  const bool isChosenVariantValid = _variant >= 0 && _variant < std::ssize(Variants);
  return Variants[isChosenVariantValid ? static_cast<std::size_t>(_variant) : 0].Pages;
}

void LiveOpsEventTutorialPopUpVc::OnInit() {
  PagedPopup::OnInit();
  _controller = LiveOpsController::Instance();
}

void LiveOpsEventTutorialPopUpVc::Open(EventScreenSettings settings) {
  _returnPage = settings.CurrentPage;
  ui::PagedPopupSettings popup{
      .Card = {.ClickSound = [this] { _controller->PlaySound(SoundPlacement::ButtonClick); }},
      .FirstPage = settings.TargetTutorialPage};
  // Without a current event, or without a record in its pack, the popup still opens, but with no
  // pages.
  if (const auto event = _controller->CurrentEvent()) {
    // This comes before OpenPages() so that _isShownFirstTime is up to date when OnPageShown()
    // reads it.
    CompleteTutorial(*event, settings.IsOnBoarding);
    if (auto record = event->Assets().Load<LiveOpsTutorialPages>())
      for (const engine::Template& page : record->GetPages()) popup.Pages.push_back({page});
  }
  OpenPages(std::move(popup));
}

void LiveOpsEventTutorialPopUpVc::CompleteTutorial(LiveOpsEvent& event, bool isOnBoarding) {
  LiveOpsSubControllerCommonProgress& progress = _controller->CommonProgress();
  // Must be read before CompleteTutorial() is called on the progress, or the first time would look
  // like a repeat.
  _isShownFirstTime = !progress.IsTutorialCompleted(event.EventType());
  if (_isShownFirstTime) progress.CompleteTutorial(event.EventType());
  // Set whenever the popup is part of onboarding, even if the tutorial of this type of event was
  // completed before.
  if (isOnBoarding) event.SetCustomValue(LiveOpsEventProgress::Tutorial);
  if (_isShownFirstTime) event.ReportOnBoardingStep(OnBoardingStep::TutorialOpened);
}

void LiveOpsEventTutorialPopUpVc::ShowLogic(ui::Action onComplete) {
  // The base class gets an empty action because onComplete is run below, once the loading of the
  // other pages has been started.
  PagedPopup::ShowLogic({});
  std::vector<base::Ref<engine::Node>> otherPages;
  for (int page = 0; page < CountPages(); ++page)
    if (page != CurrentPage()) otherPages.emplace_back(PageAt(page));
  Start(LoadPicturesInTurn(node(), std::move(otherPages)));
  ui::Run(onComplete);
}

void LiveOpsEventTutorialPopUpVc::OnPageShown(int page, int) {
  const auto event = _controller->CurrentEvent();
  if (!event || !_isShownFirstTime) return;
  // Pages count from 0 but are reported from 1: page 0 adds ".1" to the step's name.
  const std::string pageNumber = std::to_string(page + 1);
  event->ReportOnBoardingStep(std::string(OnBoardingStep::TutorialOpened) + "." + pageNumber);
}

void LiveOpsEventTutorialPopUpVc::ClosePopUp() {
  LiveOpsEventScreenBase::ReturnFromPopup(
      Manager(), {.OpenPlacement = LiveOpsScreenPlacement::Tutorial, .CurrentPage = _returnPage});
}

}  // namespace seasons
