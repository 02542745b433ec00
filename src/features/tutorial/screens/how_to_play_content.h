// The list of tutorials, which is shown in the "How to play" window and in the "Me" tab.
#pragma once

#include "base/terms/game_modes.h"
#include "ui/windows/view_content.h"

namespace ui {
class WindowsManager;
}

namespace tutorial {

enum class HowToPlayBaseActionType { Undefined = 0, OnDoneButtonClicked = 1, OnBackButtonClicked = 2 };

class HowToPlayContent final : public ui::AbstractViewContent {
 public:
  // Fields: classic, killer, mathPuzzle (rows of the list); plus those of the base class
  void Describe(engine::Fields& fields) override;
  void OnSubscribe() override;

  void ShowDoneButton(bool isShown);
  void ShowMathPuzzleTutorial(bool isShown);

  base::Signal<HowToPlayBaseActionType> OnBaseWindowAction;
  base::Signal<base::TutorialType> OnSelectTutorial;

 private:
  base::Ref<ui::VardButton> _classic;
  base::Ref<ui::VardButton> _killer;
  base::Ref<ui::VardButton> _mathPuzzle;
  bool _isMathPuzzleEnabled = false;
};

// Returns whether this player can play the math puzzle.
bool IsMathPuzzleOffered();

// Opens a tutorial. When the player finishes or skips it, `sendAnalyticsEvent` receives the id of the
// tutorial window. It isn't called for the math puzzle.
void OpenTutorial(ui::WindowsManager& windows, base::TutorialType type, std::string_view refererWindowId,
                  std::function<void(const std::string& screen)> sendAnalyticsEvent);

}  // namespace tutorial
