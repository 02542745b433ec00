/*
 * Opens server-driven features from the menu and then plays them at random. A row of the table
 * names the buttons that lead to one feature, and TapFromMenu follows those names from the menu.
 * After that, TapRandomButtonsAndWinLevels goes on from whatever screen is showing, so call it
 * once the feature is open. The services, folder and settings in a row are plain data that nothing
 * here applies; the caller has to pass them on. No state is kept between calls apart from the
 * table, the game and the random generator.
 */
#include "fuzz/game/server_features.h"

#include "base/terms/window_ids.h"
#include "engine/controls/control.h"
#include "engine/scene/node.h"
#include "fuzz/frame/damage.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"

namespace fuzz {

namespace {
// Buttons that lead further into a feature.
constexpr std::string_view ContinueButtons[]{"skip", "page_next", "ok", "play", "play_today", "level_1"};

// Pastes the name into the JSON without escaping, so it must not contain quotes or backslashes.
// "race" gives {"events": {"race": {"wins": 0}}}.
std::string OfferEventWithoutWins(const std::string& event) {
  return R"({"events": {")" + event + R"(": {"wins": 0}}})";
}

void TapRandomButton(engine::Engine& engine, base::Random& random) {
  const drive::Screen screen(engine);
  std::vector<base::Vec2> allButtons, continueButtons;
  for (const engine::Node* node : screen.VisibleNodes()) {
    const auto* control = node->Get<engine::Control>();
    if (!control || !control->IsInteractable()) continue;
    const drive::TapPosition position = screen.FindTapPosition(*node);
    // An error means that there is no usable position for this node, so it is never offered as a
    // choice.
    if (!position.error.empty()) continue;
    allButtons.push_back(position.pixels);
    // These buttons are in both lists, so they can also be chosen when the choice is made from all
    // buttons.
    if (std::ranges::count(ContinueButtons, node->Name()) > 0) continueButtons.push_back(position.pixels);
  }
  if (allButtons.empty()) return;
  // Taking any button now and then also reaches the side paths of a feature. ChooseFrom never gets
  // an empty list: the return above covers allButtons, and this test covers continueButtons.
  const bool choosesFromAll = continueButtons.empty() || OneIn(4, random);
  drive::PerformGesture(engine, {.from = ChooseFrom(choosesFromAll ? allButtons : continueButtons, random)});
}
}  // namespace

std::span<const ServerFeature> ServerFeatures() {
  // Built on the first call and kept until the program ends, so the returned span stays valid.
  static const ServerFeature features[]{
      {.name = "seasonal map",
       .buttonsFromMenu = {"banner_season"},
       .services = {"seasons"},
       .servedFolder = "seasons/map",
       .serverSettings = R"({"seasons": {"order": ["map"]}})"},
      {.name = "postcards",
       .buttonsFromMenu = {"banner_season"},
       .services = {"seasons"},
       .servedFolder = "seasons/postcards",
       .serverSettings = R"({"seasons": {"order": ["postcard"]}})"},
      {.name = "tournament",
       .buttonsFromMenu = {"banner_tournament"},
       .services = {"tournaments", "content"},
       .servedFolder = "tournaments"},
      {.name = "team race",
       .buttonsFromMenu = {"banner_team_race"},
       .services = {"events", "race"},
       .servedFolder = "events/race",
       .serverSettings = OfferEventWithoutWins("race")},
      {.name = "croco quest",
       .buttonsFromMenu = {"banner_croco"},
       .services = {"events"},
       .servedFolder = "events/croco",
       .serverSettings = OfferEventWithoutWins("croco")},
      {.name = "story book",
       .buttonsFromMenu = {"banner_book"},
       .services = {"events"},
       .servedFolder = "events/book",
       .serverSettings = OfferEventWithoutWins("book")},
      {.name = "holiday",
       .buttonsFromMenu = {"banner_holiday"},
       .services = {"events"},
       .servedFolder = "events/holiday",
       .serverSettings = OfferEventWithoutWins("holiday")},
      {.name = "daily challenge",
       .buttonsFromMenu = {"tab_daily"},
       .services = {"daily"},
       .servedFolder = "daily"},
      {.name = "puzzle of the day",
       .buttonsFromMenu = {"puzzle_of_the_day"},
       .services = {"tournaments", "content", "support", "cdn"},
       .servedFolder = "rating"},
      {.name = "awards",
       .buttonsFromMenu = {"tab_me", "me_awards"},
       .services = {"awards", "profile"},
       .servedFolder = "awards"},
      {.name = "avatars",
       .buttonsFromMenu = {"tab_me", "me_avatars"},
       .services = {"avatars", "profile"},
       .servedFolder = "avatars"},
  };
  return features;
}

void TapFromMenu(const std::vector<std::string>& buttons, test::Scenario& game) {
  // The names only make sense from the menu on: "me_awards" is tapped after "tab_me" has been.
  game.ToMenu();
  const double secondsAfterTap = 1;
  for (const std::string& button : buttons) game.Tap(button, secondsAfterTap);
}

void TapRandomButtonsAndWinLevels(test::Scenario& game, base::Random& random) {
  constexpr int Taps = 7;
  for (int tap = 0; tap < Taps; ++tap) {
    // Checked again in each round, because the previous tap may have opened a level. A win uses up
    // one of the seven rounds.
    if (game.Screen() == base::WindowsId::GameWindow)
      game.Win();
    else
      TapRandomButton(game.Engine(), random);
    game.Wait(1);
  }
}

}  // namespace fuzz
