/*
 * Opens the tutorial of a mode, forwards input to its pages and decides which windows close
 * afterwards. Open stores the settings and creates the pages, and OnSubscribe then connects the
 * buttons, so it must come later. The three ways out differ in how far they close and in which
 * callbacks they run. Much depends on the referer id, which tells whether the player asked for the
 * tutorial or it appeared before a level.
 */
#include "features/tutorial/screens/tutorial_window.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "features/me/screens/me_window_controller.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/window/game_window_controller.h"
#include "menu/main_menu_window.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_manager.h"

namespace tutorial {

using base::WindowsId;
using core::ProjectContext;
using game::TutorialSource;
using ui::VardTransitionDirection;
using ui::VardTransitionType;

namespace {
bool IsPageOfOptions(std::string_view screenId) {
  return screenId == WindowsId::OptionsWindow || screenId == WindowsId::HowToPlay;
}

// Returns false if the tutorial has opened automatically before a level.
bool IsOpenedByPlayer(std::string_view screenId) {
  return IsPageOfOptions(screenId) || screenId == WindowsId::MeWindow;
}
}  // namespace

// --- view

void TutorialWindowViewNew::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("done", _doneButton);
  fields("back", _backButton);
  fields("contentHolder", _contentHolder);
}

void TutorialWindowViewNew::Open(const engine::Template* pages, TutorialSource source, base::GameMode mode) {
  _contentHolder->DestroyChildren();
  if (!pages) return;
  _content = pages->Make<AbstractTutorialWindowContent>(*_contentHolder);
  _content->Open(source, mode);
}

void TutorialWindowViewNew::Subscribe(const ui::Action& onDone, ui::Action onBack) {
  // Captures a copy of onDone, because the parameter is a reference that may not outlive this
  // call, while the tap comes later.
  OnClick(_doneButton, [onDone, content = _content] {
    onDone();
    if (content) content->StopAllAnimation();
  });
  OnClick(_backButton, std::move(onBack));
  // The pages have a done button too, and it gets the same action as the one in the header.
  if (_content) _content->OnSubscribe(onDone);
}

void TutorialWindowViewNew::OnUnsubscribe() {
  if (_content) _content->OnUnsubscribe();
}

void TutorialWindowViewNew::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  BaseWindowView::OnOrientationChanged(orientation);
  if (_content) _content->OnOrientationChanged();
}

// --- controller

std::string TutorialWindowControllerNew::ScreenId() const {
  return std::string(WindowsId::TutorialWindow);
}

void TutorialWindowControllerNew::Open(menu::TutorialWindowSettings settings) {
  _settings = std::move(settings);
  // For example, the "Me" tab as referer gives HowToPlay, and the id of a level's window gives
  // Install.
  const TutorialSource source =
      IsOpenedByPlayer(_settings.RefererWindowId) ? TutorialSource::HowToPlay : TutorialSource::Install;
  // The content may be null for a mode without pages. The view then stays without content, which
  // is why the methods below check Content() before using it.
  View().Open(ProjectContext::Get<game::TutorialProvider>().GetContent(_settings.GameMode), source,
              _settings.GameMode);
  game::TutorialAnalytics::SendTutorialOpen(source, _settings.GameMode);
}

void TutorialWindowControllerNew::OnSubscribe() {
  // Open already shows the first page, so index 0 needs no call, while index 2 jumps to the third
  // page.
  if (_settings.PageIndex > 0 && View().Content()) View().Content()->SetPage(_settings.PageIndex);
  View().Subscribe([this] { OnDoneButtonClick(); }, [this] { OnBackButtonClick(); });
}

bool TutorialWindowControllerNew::OnBackKey() {
  // The "Me" tab isn't a page of the options, so from there, as before a level, the key takes the
  // cancel path. Both paths first try to go back one page.
  if (IsPageOfOptions(_settings.RefererWindowId))
    OnBackButtonClick();
  else
    OnCancelButtonClickHandler();
  return true;
}

bool TutorialWindowControllerNew::TryGoToPreviousPage() const {
  // Also false if there are no pages, so the callers go on to close the window.
  return View().Content() && View().Content()->OnEscape();
}

// Closes the tutorial and the windows below it, down to the "Me" tab, the main menu or the level.
void TutorialWindowControllerNew::CloseWindows() {
  const auto slideDown =
      std::make_shared<ui::VardTransition>(VardTransitionType::Back, VardTransitionDirection::UpToDown);
  ui::WindowsManager& windows = Manager();
  // The order matters: if both the "Me" tab and the main menu are open, the tab wins. The level is
  // the fallback when neither is open.
  if (windows.IsOpened<me::MeWindowController>())
    windows.BackToSelectWindow<me::MeWindowController>(slideDown);
  else if (windows.IsOpened<menu::MainMenuWindowController>())
    windows.BackToSelectWindow<menu::MainMenuWindowController>(slideDown);
  else
    windows.BackToSelectWindow<game::GameWindowController>(slideDown);
}

void TutorialWindowControllerNew::OnDoneButtonClick() {
  CloseWindows();
  if (View().Content()) View().Content()->OnDone();
  // The copy keeps the remaining callbacks intact even if one of them opens another tutorial and
  // so replaces _settings.
  const menu::TutorialWindowSettings settings = _settings;
  ui::Run(settings.OnComplete);
  if (settings.SendAnalyticsEvent) settings.SendAnalyticsEvent(std::string(WindowsId::TutorialWindow));
  ui::Run(settings.OnWindowClosed);
}

void TutorialWindowControllerNew::OnBackButtonClick() {
  // On the third page a tap leads to the second. On the first page there is nothing before it, so
  // the code below closes the window.
  if (TryGoToPreviousPage()) return;
  if (ProjectContext::Get<game::SceneHelper>().CurrentScene == game::ProjectScenes::Game)
    platform::ScreensAnalytics::SendScreen(WindowsId::OptionsWindow, WindowsId::TutorialWindow);
  // The list of tutorials has its back button in the same place, and a quick second tap should press that
  // button as well. But if the tutorial opened automatically before a level, ignore the second tap, because
  // the player probably doesn't want to leave the level.
  const bool canTapNextBackButton = IsOpenedByPlayer(_settings.RefererWindowId);
  if (canTapNextBackButton) View().engine().GetInput().AcceptImmediateTap();
  Manager().Back(std::make_shared<ui::VardTransitionWithFading>(VardTransitionType::Back,
                                                                VardTransitionDirection::FromLeftToRight));
  // Only analytics hears about this exit. Unlike the done and cancel paths, it doesn't run
  // OnComplete, so whatever waits for the tutorial to finish doesn't continue.
  if (View().Content()) View().Content()->OnBack();
}

void TutorialWindowControllerNew::OnCancelButtonClickHandler() {
  if (TryGoToPreviousPage()) return;
  CloseWindows();
  if (View().Content()) View().Content()->OnBack();
  // Lets the caller continue as if the tutorial had been completed. SendAnalyticsEvent and
  // OnWindowClosed run only on the done path.
  ui::Run(_settings.OnComplete);
}

}  // namespace tutorial
