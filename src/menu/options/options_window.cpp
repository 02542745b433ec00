/*
 * Connects the list of options in the layout with the table of game options and with the services
 * that change its entries. OnSubscribe sets up the handlers and asks for the number of unread
 * replies. OnShow then brings the entries up to date, and signals refresh them while the window is
 * open. Clicks build a fresh context from the stored model, and the done button and the back key
 * leave through the same method.
 */
#include "menu/options/options_window.h"

#include "base/scope.h"
#include "base/terms/keys.h"
#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "core/settings/global_settings.h"
#include "engine/controls/scroll_view.h"
#include "game/flow/scenes/scene_helper.h"
#include "menu/options/options_actions.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/settings_analytics.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_zendesk.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/texts/localized_text.h"
#include "ui/transitions/page_transitions.h"
#include "ui/windows/window_history_manager.h"

namespace menu {

using core::ProjectContext;

namespace {
constexpr std::string_view OptionsWindowId = base::WindowsId::OptionsWindow;

// Requests the number of unread replies from customer support. The menu entry that shows this number can't
// request it, because the entry is hidden until there is a reply.
void RequestTicketCount() {
  auto& zendesk = ProjectContext::Get<platform::VardZendesk>();
  // Nothing is requested before the service is initialised. The next time the options open or the
  // app regains focus, the request is tried again.
  if (zendesk.IsInitialized()) zendesk.RequestUnreadMessagesCount();
}
}  // namespace

// --- OptionsContent

void OptionsContent::Entry::Describe(engine::Fields& fields) {
  fields("name", Name);
  fields("button", Button);
}

void OptionsContent::Describe(engine::Fields& fields) {
  AbstractViewContent::Describe(fields);
  fields("option", _entries);
  fields("scroll", _scrollRect);
  fields("preferences", _textPreferences);
  fields("tickets", _tickets);
  fields("mathPuzzle", _mathPuzzle);
  fields("crossPromo", _crossPromo);
  fields("card", _cards);
}

void OptionsContent::Subscribe(const std::function<void(const GameOption&)>& openOption,
                               const ui::Action& onDone) {
  AbstractViewContent::Subscribe(onDone, onDone);
  // Options are looked up here and not at the click, so an unknown name in the layout throws
  // std::out_of_range as soon as the window subscribes. The captured reference stays valid because
  // it points into the constant table.
  for (const Entry& entry : _entries)
    _clicks.Add(entry.Button, [openOption, &option = FindGameOption(entry.Name)] { openOption(option); });
}

// An entry that isn't available stays visible but can't be clicked. Hiding is separate and goes
// through SetActive, which exists only for the three entries with a node of their own.
void OptionsContent::Show(const GameOption::OptionsContext& context) {
  for (const Entry& entry : _entries)
    entry.Button->SetInteractable(FindGameOption(entry.Name).IsAvailable(context));
  SetActive(_crossPromo, OptionsButtonActions::HasCrossPromo());
  UpdatePrivacyButtons();
  // Sets a fixed scroll position, so that the list starts from the same place each time it is
  // shown.
  _scrollRect->SetNormalisedPosition({0, 1});
}

// Players in the region US_CA see the US wording, and all others see the default. This runs on
// each show and whenever the app regains focus, so a region that has changed in the meantime is
// picked up.
void OptionsContent::UpdatePrivacyButtons() {
  using base::LocalizationConstants;
  const bool isCalifornia =
      ProjectContext::Get<platform::VardAppController>().GetRegion() == platform::VardRegion::US_CA;
  _textPreferences->SetKey(std::string(isCalifornia ? LocalizationConstants::PrivacyPreferencesUs
                                                    : LocalizationConstants::PrivacyPreferencesDefault));
}

void OptionsContent::SetActive(const base::Ref<engine::Node>& entry, bool isActive) {
  // A layout may leave out an entry, and the reference is then null.
  if (!entry) return;
  entry->SetActive(isActive);
  // Showing or hiding an entry can change which one lies at the edge of a card, so the corners are
  // rounded again after the change.
  for (const auto& card : _cards) ui::RoundCardCorners(*card);
}

// --- OptionsWindowController

void OptionsWindowController::Open(game::OptionsWindowModel model) {
  // Must be stored before the options are used, because Context() hands out a reference to this
  // member and not a copy.
  _model = std::move(model);
  platform::ScreensAnalytics::SendScreen(OptionsWindowId, _model.From);
}

void OptionsWindowController::OnSubscribe() {
  // The context is built at the click, so the option gets the model as it is then.
  View().Content().Subscribe([this](const GameOption& option) { option.Open(Context()); },
                             [this] { OnDoneButton(); });
  const auto onUnreadCountChanged = [this](int unreadCount) { UpdateTicketsEntry(unreadCount); };
  auto& zendesk = ProjectContext::Get<platform::VardZendesk>();
  // The handler uses `this`, so the subscription is tied to the time that the window is open.
  View().KeepWhileOpen(zendesk.UpdateMessagesCount.Subscribe(onUnreadCountChanged));
  const auto onFocusChanged = [this](bool hasFocus) {
    // Only gaining the focus matters. While the player was away from the app, the region or the
    // number of replies may have changed.
    if (!hasFocus) return;
    View().Content().UpdatePrivacyButtons();
    RequestTicketCount();
  };
  auto& app = ProjectContext::Get<platform::VardAppController>();
  View().KeepWhileOpen(app.EngineFocusChanged.Subscribe(base::CatchExceptions(onFocusChanged)));
  RequestTicketCount();
  platform::SettingsAnalytics::SendOptionsOpen(
      ProjectContext::Get<ui::WindowHistoryManager>().GetPrevWindowPlacement());
}

void OptionsWindowController::OnShow(bool playAnimation, ui::Action onComplete) {
  AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
  View().Content().Show(Context());
  // Starts with the number that is already known. The answer to the request in OnSubscribe may
  // come later and then arrives through UpdateMessagesCount.
  UpdateTicketsEntry(ProjectContext::Get<platform::VardZendesk>().MessagesCount());
  // Offer the math puzzle web page only if the game's own math puzzle is disabled.
  View().Content().SetMathPuzzleActive(
      !ProjectContext::Get<platform::AppSpecificAbTestController>().IsMathPuzzleEnabled());
}

// Shows the entry "My messages" once customer support has replied for the first time.
void OptionsWindowController::UpdateTicketsEntry(int unreadCount) {
  auto& settings = ProjectContext::Get<core::GlobalSettingsSerializationController>();
  // The flag is saved in the settings and isn't cleared here, so the entry stays after the replies
  // have been read. With 2 unread replies the flag is set and the entry appears, and with 0 later
  // it is still shown. If the count has been 0 from the start, it stays hidden.
  if (unreadCount > 0 && !settings.IsZendeskMyTicketsButtonActive())
    settings.SetIsZendeskMyTicketsButtonActive(1);
  View().Content().SetTicketsActive(settings.IsZendeskMyTicketsButtonActive());
}

// Serves both the view's done action and the back key, so both send the same events and run the
// same callbacks.
void OptionsWindowController::OnDoneButton() {
  const bool isInMenu = ProjectContext::Get<game::SceneHelper>().CurrentScene == game::ProjectScenes::Menu;
  platform::ScreensAnalytics::SendScreenAction(OptionsWindowId, isInMenu ? "start_screen" : "game_screen");
  // Copy the model before going back, because closing the window may end the life of this
  // controller and of `_model`. The lines after Back therefore use only the copy.
  const game::OptionsWindowModel model = _model;
  // Closes one window, as the options are on top here. CloseWithOptions goes back by two, because
  // there a page lies above them.
  Manager().Back(ui::MakePageTransition(Manager(), ui::PageChange::CloseAllPages));
  if (model.SendAnalyticsEvent) model.SendAnalyticsEvent(std::string(OptionsWindowId));
  ui::Run(model.OnWindowClosed);
}

}  // namespace menu
