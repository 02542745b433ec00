#include "menu/win/win_buttons.h"

#include <stdexcept>

#include "ui/texts/localized_text.h"

namespace menu {

using base::GameType;

namespace {
struct Labels {
  GameType type;
  const char* next;
  const char* main;  // empty if there is no main button
};
constexpr std::array AllLabels{
    Labels{GameType::Default, "win_screen_new_game", "win_screen_main"},
    Labels{GameType::LiveOps, "win_screen_continue", ""},
    Labels{GameType::DailyChallenge, "win_screen_new_game", "win_screen_main"},
    Labels{GameType::MathPuzzle, "win_screen_next_level", "win_screen_main"},
    Labels{GameType::EventsLimited, "win_screen_continue", ""},
    Labels{GameType::SudokuOfTheDay, "win_screen_main", ""},
};

void SetUp(ui::VardButton& button, const std::string& key) {
  button.node().SetActive(!key.empty());
  if (!key.empty()) button.node().GetInChildren<ui::LocalizedText>()->SetKey(key);
}
}  // namespace

void SetUpWinButtons(ui::VardButton& next, ui::VardButton& main, GameType gameType) {
  for (const Labels& labels : AllLabels) {
    if (labels.type != gameType) continue;
    SetUp(next, labels.next);
    SetUp(main, labels.main);
    return;
  }
  throw std::out_of_range("winScreenMode");
}

void WinButtonsPlace::OnAwake() {
  const bool isWide = core::ScreenUtils::IsTablet() && core::ScreenUtils::IsLandscape();
  if (auto* row = node().Get<engine::Row>()) row->SetEnabled(isWide);
  if (auto* column = node().Get<engine::Column>()) column->SetEnabled(!isWide);
}

}  // namespace menu
