/*
 * Turns taps in the list of tutorials into two signals, one for leaving the list and one for
 * choosing a tutorial, so that the window or tab around it decides what happens.
 * IsMathPuzzleOffered and OpenTutorial are shared by those owners. An owner must call
 * ShowMathPuzzleTutorial before OnSubscribe, because the flag it stores decides whether that row
 * gets a listener.
 */
#include "features/tutorial/screens/how_to_play_content.h"

#include "menu/features.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_by_record.h"

namespace tutorial {

void HowToPlayContent::Describe(engine::Fields& fields) {
  AbstractViewContent::Describe(fields);
  fields("classic", _classic);
  fields("killer", _killer);
  fields("mathPuzzle", _mathPuzzle);
}

void HowToPlayContent::OnSubscribe() {
  using enum HowToPlayBaseActionType;
  AbstractViewContent::OnSubscribe();
  const auto listenToButton = [this](const base::Ref<ui::VardButton>& button,
                                     HowToPlayBaseActionType action) {
    // A layout may leave out these buttons, and a missing one is skipped. The rows below have no
    // such check.
    if (button) _clicks.Listen(button->Clicked, [this, action] { OnBaseWindowAction.Invoke(action); });
  };
  listenToButton(_backButton, OnBackButtonClicked);
  // A tap on the background counts as done, not as back, so in the window it closes more than the
  // list.
  listenToButton(_backgroundBackButton, OnDoneButtonClicked);
  listenToButton(_doneButton, OnDoneButtonClicked);
  const auto addTutorialRow = [this](const base::Ref<ui::VardButton>& row, base::TutorialType type) {
    _clicks.Add(row, [this, type] { OnSelectTutorial.Invoke(type); });
  };
  addTutorialRow(_classic, base::TutorialType::ClassicSudoku);
  addTutorialRow(_killer, base::TutorialType::KillerSudoku);
  if (_isMathPuzzleEnabled) addTutorialRow(_mathPuzzle, base::TutorialType::MathPuzzle);
}

void HowToPlayContent::ShowDoneButton(bool isShown) {
  if (_doneButton) _doneButton->node().SetActive(isShown);
}

void HowToPlayContent::ShowMathPuzzleTutorial(bool isShown) {
  _isMathPuzzleEnabled = isShown;
  _mathPuzzle->node().SetActive(isShown);
  // Comes after SetActive, so that the corners are set with the row already shown or hidden.
  ui::RoundCardCorners(*_mathPuzzle->node().Parent());
}

bool IsMathPuzzleOffered() {
  // The test being enabled isn't enough. The controller must exist too, because OpenTutorial uses
  // it to start the math puzzle.
  return core::ProjectContext::Get<platform::AppSpecificAbTestController>().IsMathPuzzleEnabled() &&
         core::ProjectContext::GetInstance<menu::IMathPuzzleController>();
}

void OpenTutorial(ui::WindowsManager& windows, base::TutorialType type, std::string_view refererWindowId,
                  std::function<void(const std::string& screen)> sendAnalyticsEvent) {
  // The math puzzle opens through its own controller, so the window manager and the referer aren't
  // used for it.
  if (type == base::TutorialType::MathPuzzle)
    return core::ProjectContext::Get<menu::IMathPuzzleController>().OpenTutorial();
  // The referer does more than label analytics: the tutorial window also uses it to choose what
  // the back key does.
  menu::TutorialWindowSettings settings{.GameMode = base::GetGameMode(type),
                                        .RefererWindowId = std::string(refererWindowId),
                                        .SendAnalyticsEvent = std::move(sendAnalyticsEvent)};
  const bool isPopup = false;
  const auto slideIn = std::make_shared<ui::VardTransitionWithFading>(
      ui::VardTransitionType::Forward, ui::VardTransitionDirection::FromRightToLeft);
  ui::OpenFor(windows, std::move(settings), isPopup, slideIn);
}

}  // namespace tutorial
