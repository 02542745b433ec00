#include "menu/options/game_options.h"

#include <stdexcept>

#include "base/terms/game_modes.h"
#include "base/terms/window_ids.h"
#include "menu/features.h"
#include "menu/options/options_actions.h"
#include "menu/settings/settings_window.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/views/page_transitions.h"
#include "ui/views/vard_transition.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

using base::GameMode;
using core::ProjectContext;
using Opening = GameOption::Opening;

namespace {
constexpr std::string_view OptionsId = base::WindowsId::OptionsWindow;

OptionsButtonActions& Actions() {
  return ProjectContext::Get<OptionsButtonActions>();
}

void SendAction(std::string_view action) {
  platform::ScreensAnalytics::SendScreenAction(OptionsId, action);
}

template <class Page>
Page MakePage(const Opening& opening) {
  Page page;
  page.GameType = opening.Model.GameType;
  page.GameMode = opening.Model.GameMode;
  page.From = OptionsId;
  // On tablets, the page covers another window, which must be notified when the page closes.
  if (opening.Manager.IsTablet()) page.OnWindowClosed = opening.Model.OnWindowClosed;
  page.SendAnalyticsEvent = opening.Model.SendAnalyticsEvent;
  return page;
}

template <class Page>
void OpenPage(const Opening& opening) {
  ui::OpenFor(opening.Manager, MakePage<Page>(opening), false,
              ui::MakePageTransition(opening.Manager, ui::PageChange::OpenNextPage));
}

void OpenSettings(const Opening& opening) {
  SendAction("settings");
  OpenPage<SettingsWindowModel>(opening);
}

void OpenAbout(const Opening& opening) {
  platform::VardimontAnalytics::Create("app_settings_about_click").Send();
  OpenPage<AboutWindowModel>(opening);
}

void OpenPrivacyPreferences(const Opening&) {
  SendAction("privacy_preferences");
  Actions().PrivacyPreferences();
}

void OpenPrivacyRights(const Opening&) {
  SendAction("privacy_right");
  Actions().PrivacyRights();
}

bool HasChoiceOfModes(const Opening& opening) {
  return !opening.Model.GameMode && !base::GameModeHelper::AdditionalGameModes.empty();
}

// Opens the rules of the current mode. In the menu, the player chooses a mode first.
void OpenHowToPlay(const Opening& opening) {
  if (HasChoiceOfModes(opening)) return OpenPage<HowToPlayWindowModel>(opening);
  const GameMode mode = opening.Model.GameMode.value_or(base::GameModeHelper::CurrentGameMode);
  if (mode == GameMode::MathPuzzle) return ProjectContext::Get<IMathPuzzleController>().OpenTutorial();
  const auto page = MakePage<HowToPlayWindowModel>(opening);
  ui::OpenFor(opening.Manager,
              TutorialWindowSettings{.GameMode = mode,
                                     .RefererWindowId = page.From,
                                     .OnWindowClosed = page.OnWindowClosed,
                                     .SendAnalyticsEvent = page.SendAnalyticsEvent},
              false,
              std::make_shared<ui::VardTransitionWithFading>(ui::VardTransitionType::Forward,
                                                             ui::VardTransitionDirection::FromRightToLeft));
}

bool HasHowToPlay(const Opening& opening) {
  if (HasChoiceOfModes(opening)) return ui::HasWindowFor<HowToPlayWindowModel>();
  if (opening.Model.GameMode == GameMode::MathPuzzle)
    return ProjectContext::GetInstance<IMathPuzzleController>();
  return ui::HasWindowFor<TutorialWindowSettings>();
}

template <auto IsAvailable>
bool Only(const Opening&) {
  return IsAvailable();
}
bool Always(const Opening&) {
  return true;
}

constexpr std::array Options{
    GameOption{"settings", OpenSettings, Always},
    GameOption{"about", OpenAbout, Only<ui::HasWindowFor<AboutWindowModel>>},
    GameOption{"how_to_play", OpenHowToPlay, HasHowToPlay},
    GameOption{"privacy_preferences", OpenPrivacyPreferences, Always},
    GameOption{"privacy_right", OpenPrivacyRights, Always},
    GameOption{"rules", [](const Opening&) { Actions().Rules(); }, Only<OptionsButtonActions::HasRules>},
    GameOption{"math_puzzle", [](const Opening&) { Actions().MathPuzzle(); },
               Only<OptionsButtonActions::HasMathPuzzle>},
    GameOption{"help", [](const Opening&) { Actions().Help(); }, Always},
    GameOption{"my_tickets", [](const Opening&) { Actions().NewMessage(); }, Always},
    GameOption{"bramble", [](const Opening&) { Actions().CrossPromo(); },
               Only<OptionsButtonActions::HasCrossPromo>},
};
}  // namespace

void GameOption::Open(const Opening& opening) const {
  OnOpen(opening);
  SendAction(Action);
}

const GameOption& FindGameOption(std::string_view action) {
  const auto option = std::ranges::find(Options, action, &GameOption::Action);
  if (option == Options.end()) throw std::out_of_range("unknown option '" + std::string(action) + "'");
  return *option;
}

}  // namespace menu
