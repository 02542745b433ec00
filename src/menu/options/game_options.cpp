/*
 * Holds the table of options, in which each entry joins a name to a function that opens it and a
 * function that tells if it is available. The options window finds entries by name, asks for their
 * availability when it is shown and calls Open on a click. An entry either opens another window on
 * top of the options or passes the work to OptionsButtonActions, which starts it after a delay.
 */
#include "menu/options/game_options.h"

#include <stdexcept>

#include "base/terms/game_modes.h"
#include "base/terms/window_ids.h"
#include "menu/features.h"
#include "menu/options/options_actions.h"
#include "menu/settings/settings_window.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/transitions/page_transitions.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

using base::GameMode;
using core::ProjectContext;
using OptionsContext = GameOption::OptionsContext;

namespace {
constexpr std::string_view OptionsScreenId = base::WindowsId::OptionsWindow;

OptionsButtonActions& GetButtonActions() {
  return ProjectContext::Get<OptionsButtonActions>();
}

void SendAction(std::string_view actionName) {
  platform::ScreensAnalytics::SendScreenAction(OptionsScreenId, actionName);
}

// Returns the function to call when a page closes. Only tablets need it, because there, the page opens on top
// of the board.
std::function<void()> GetCallbackForClosedPage(const OptionsContext& context) {
  // On other devices the result is an empty function, so the code that closes a page has to accept
  // that there is nothing to call.
  return context.Manager.IsTablet() ? context.Model.OnWindowClosed : nullptr;
}

// Fills in the fields that the pages have in common. A new page model must be
// default-constructible and have all of these members to work with OpenPage.
template <class PageModel>
PageModel MakePage(const OptionsContext& context) {
  PageModel pageModel;
  pageModel.GameType = context.Model.GameType;
  pageModel.GameMode = context.Model.GameMode;
  pageModel.From = OptionsScreenId;
  pageModel.OnWindowClosed = GetCallbackForClosedPage(context);
  pageModel.SendAnalyticsEvent = context.Model.SendAnalyticsEvent;
  return pageModel;
}

template <class PageModel>
void OpenPage(const OptionsContext& context) {
  const bool isPopup = false;
  ui::OpenFor(context.Manager, MakePage<PageModel>(context), isPopup,
              ui::MakePageTransition(context.Manager, ui::PageChange::OpenNextPage));
}

void OpenSettings(const OptionsContext& context) {
  SendAction("settings");
  OpenPage<SettingsWindowModel>(context);
}

void OpenAbout(const OptionsContext& context) {
  platform::VardimontAnalytics::Create("app_settings_about_click").Send();
  OpenPage<AboutWindowModel>(context);
}

void OpenPrivacyPreferences(const OptionsContext&) {
  SendAction("privacy_preferences");
  GetButtonActions().PrivacyPreferences();
}

void OpenPrivacyRights(const OptionsContext&) {
  SendAction("privacy_right");
  GetButtonActions().PrivacyRights();
}

// True if the options were opened without a mode and the game has additional modes. For example, a
// model with a mode set gives false, however many modes the game has.
bool HasChoiceOfModes(const OptionsContext& context) {
  return !context.Model.GameMode && !base::GameModeHelper::AdditionalGameModes.empty();
}

// Opens the rules of the current mode. In the menu, the player chooses a mode first.
void OpenHowToPlay(const OptionsContext& context) {
  if (HasChoiceOfModes(context)) return OpenPage<HowToPlayWindowModel>(context);
  // The mode can be unset here only if there are no additional modes, because HasChoiceOfModes has
  // handled the other case. The current mode then takes its place.
  const GameMode mode = context.Model.GameMode.value_or(base::GameModeHelper::CurrentGameMode);
  // The math puzzle has a tutorial of its own, so the settings and the transition below don't
  // apply to it.
  if (mode == GameMode::MathPuzzle) return ProjectContext::Get<IMathPuzzleController>().OpenTutorial();
  const TutorialWindowSettings tutorial{.GameMode = mode,
                                        .RefererWindowId = std::string(OptionsScreenId),
                                        .OnWindowClosed = GetCallbackForClosedPage(context),
                                        .SendAnalyticsEvent = context.Model.SendAnalyticsEvent};
  const auto transition = std::make_shared<ui::VardTransitionWithFading>(
      ui::VardTransitionType::Forward, ui::VardTransitionDirection::FromRightToLeft);
  const bool isPopup = false;
  ui::OpenFor(context.Manager, tutorial, isPopup, transition);
}

// Checks for a window or controller that can show the rules, so that the entry is disabled in a
// game without one. The pointer from GetInstance turns into true if there is a math puzzle
// controller.
bool HasHowToPlay(const OptionsContext& context) {
  if (HasChoiceOfModes(context)) return ui::HasWindowFor<HowToPlayWindowModel>();
  if (context.Model.GameMode == GameMode::MathPuzzle)
    return ProjectContext::GetInstance<IMathPuzzleController>();
  return ui::HasWindowFor<TutorialWindowSettings>();
}

// Adapts a function without parameters to the signature of GameOption::IsAvailable. The function
// is a template argument and not a captured value, so the result is a plain function pointer that
// fits into the constexpr table.
template <auto HasPage>
bool IsAvailableIf(const OptionsContext&) {
  return HasPage();
}
bool IsAlwaysAvailable(const OptionsContext&) {
  return true;
}

// The names must match those of the entries in the layout, because the options window looks them
// up here. If a name occurred twice, only the first entry would be found. The lambdas must not
// capture anything, or they couldn't be stored as function pointers.
constexpr std::array Options{
    GameOption{"settings", OpenSettings, IsAlwaysAvailable},
    GameOption{"about", OpenAbout, IsAvailableIf<ui::HasWindowFor<AboutWindowModel>>},
    GameOption{"how_to_play", OpenHowToPlay, HasHowToPlay},
    GameOption{"privacy_preferences", OpenPrivacyPreferences, IsAlwaysAvailable},
    GameOption{"privacy_right", OpenPrivacyRights, IsAlwaysAvailable},
    GameOption{"rules", [](const OptionsContext&) { GetButtonActions().Rules(); },
               IsAvailableIf<OptionsButtonActions::HasRules>},
    GameOption{"math_puzzle", [](const OptionsContext&) { GetButtonActions().MathPuzzle(); },
               IsAvailableIf<OptionsButtonActions::HasMathPuzzle>},
    GameOption{"help", [](const OptionsContext&) { GetButtonActions().Help(); }, IsAlwaysAvailable},
    GameOption{"my_tickets", [](const OptionsContext&) { GetButtonActions().NewMessage(); },
               IsAlwaysAvailable},
    GameOption{"bramble", [](const OptionsContext&) { GetButtonActions().CrossPromo(); },
               IsAvailableIf<OptionsButtonActions::HasCrossPromo>},
};
}  // namespace

// Doesn't check IsAvailable, but relies on the options window to disable the button. The event
// comes after OnOpen, so this line sends nothing if OnOpen throws.
void GameOption::Open(const OptionsContext& context) const {
  OnOpen(context);
  SendAction(Action);
}

// The reference points into the constant table, so it stays valid for the whole run and click
// handlers may keep it.
const GameOption& FindGameOption(std::string_view actionName) {
  const auto option = std::ranges::find(Options, actionName, &GameOption::Action);
  if (option == Options.end()) throw std::out_of_range("unknown option '" + std::string(actionName) + "'");
  return *option;
}

}  // namespace menu
