#include "menu/win/win_buttons.h"

#include <stdexcept>

#include "ui/texts/localized_text.h"

namespace menu {

using base::GameType;

namespace {
struct ButtonTextKeys {
  GameType type;
  const char* next;
  const char* main;  // empty if there is no main button
};
constexpr std::array TextKeysByGameType{
    ButtonTextKeys{GameType::Default, "win_screen_new_game", "win_screen_main"},
    ButtonTextKeys{GameType::LiveOps, "win_screen_continue", ""},
    ButtonTextKeys{GameType::DailyChallenge, "win_screen_new_game", "win_screen_main"},
    ButtonTextKeys{GameType::MathPuzzle, "win_screen_next_level", "win_screen_main"},
    ButtonTextKeys{GameType::EventsLimited, "win_screen_continue", ""},
    ButtonTextKeys{GameType::SudokuOfTheDay, "win_screen_main", ""},
};

void SetTextOrHide(ui::VardButton& button, const std::string& textKey) {
  button.node().SetActive(!textKey.empty());
  if (!textKey.empty()) button.node().GetInChildren<ui::LocalizedText>()->SetKey(textKey);
}
}  // namespace

void SetUpWinButtons(ui::VardButton& nextButton, ui::VardButton& mainButton, GameType gameType) {
  for (const ButtonTextKeys& textKeys : TextKeysByGameType) {
    if (textKeys.type != gameType) continue;
    SetTextOrHide(nextButton, textKeys.next);
    SetTextOrHide(mainButton, textKeys.main);
    return;
  }
  throw std::out_of_range("winScreenMode");
}

}  // namespace menu
