#include "features/me/screens/me_window_controller.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "core/scene/frames.h"
#include "ui/themes/theme_manager.h"

namespace me {

using core::ScreenUtils;

namespace {
constexpr int RotationFrames = 3;
}

std::string MeWindowController::ScreenId() const {
  return _settings.ScreenId.empty() ? std::string(DefaultScreenId) : _settings.ScreenId;
}

// --- rows

void MeWindowController::Open(MeWindowSettings settings) {
  _settings = std::move(settings);
  View().Configure(_settings);
  _elements = _settings.AppStateSender->GetElementsSettings(*this);
  View().ConfigureWindowLayout();
  constexpr auto defaultPadding = std::nullopt;
  View().ConfigureContentLayout(defaultPadding);
  AddModelsOfNewRows();
  RemoveModelsOfMissingRows();
}

void MeWindowController::AddModelsOfNewRows() {
  const auto onPress = [this](Model& model) {
    _settings.AppStateSender->OnClickSound();
    TryShowContent(model);
  };
  for (const auto& row : _elements.ElementsList) {
    if (std::ranges::find(_models, row, &Model::Settings) != _models.end()) continue;
    Model& model = _models.emplace_back(
        Model{.Settings = row, .PressActionInner = onPress, .GroupsController = &_groups});
    View().SpawnControl(model);
    _groups.Add(model);
  }
}

void MeWindowController::RemoveModelsOfMissingRows() {
  _models.remove_if([this](Model& model) {
    if (std::ranges::count(_elements.ElementsList, model.Settings) > 0) return false;
    View().Despawn(model);
    _groups.Remove(model);
    if (_current == &model) _current = nullptr;
    if (_rowToOpenNext == &model) _rowToOpenNext = nullptr;
    return true;
  });
}

void MeWindowController::ForEachControl(void (MeWindowControl::*operation)()) {
  for (const Model& model : _models) (*model.SpawnedControl.*operation)();
}

void MeWindowController::OnRequestUpdateLayout() {
  ForEachControl(&MeWindowControl::UpdateLayout);
  ForEachControl(&MeWindowControl::PostUpdateLayout);
  View().UpdateControlsSizeAndPosition();
}

// --- showing and hiding

void MeWindowController::OnShow(bool playAnimation, ui::Action onComplete) {
  // Activate the window first, because labels created in an inactive window have no text to measure.
  View().node().SetActive(true);
  const bool hasSeparator = true;
  View().SetContentHeader({}, hasSeparator);
  ShowTabBar();
  ForEachControl(&MeWindowControl::ShowLogic);
  OnRequestUpdateLayout();
  RestoreContent();
  AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

void MeWindowController::ShowTabBar() {
  ui::TabBarController* tabBar = View().TabBar();
  if (!tabBar) return;
  tabBar->SetButtons(_settings.TabBarButtons, base::TabBarButtonType::Me);
  for (const auto tab : _settings.TabBarButtons)
    tabBar->SetAvailable(tab, _settings.AppStateSender->IsTabAvailable(tab));
  tabBar->Show();
}

void MeWindowController::OnHide(bool playAnimation, ui::Action onComplete) {
  const auto onHidden = [this, self = base::Ref(this), onComplete = std::move(onComplete)] {
    ui::Run(onComplete);
    // `onComplete` may have unloaded the window or shown it again.
    if (!self || _isUnloaded || IsShown()) return;
    if (View().TabBar()) View().TabBar()->Hide();
    ForEachControl(&MeWindowControl::HideLogic);
    if (!ContentOfCurrentRow()) return;
    _current->SpawnedControl->Deselect();
    UnsubscribeContent();
    ContentOfCurrentRow()->HideLogic();
  };
  AbstractWindowController::OnHide(playAnimation, onHidden);
}

void MeWindowController::OnUnload() {
  _rotationRoutine.Stop();
  for (const Model& model : _models)
    if (model.SpawnedContent) model.SpawnedContent->OnUnload();
}

void MeWindowController::OnOrientationChanged(ui::VardScreenOrientation) {
  _rotationRoutine.Stop();
  View().ConfigureWindowLayout();
  View().ConfigureContentLayout(_current ? _current->Settings->CustomContentPadding : std::nullopt);
  if (!View().node().IsActive()) return;
  UpdateAfterRotation();
  _rotationRoutine = core::DelayFrames([this] { UpdateAfterRotation(); }, RotationFrames, &View());
}

void MeWindowController::UpdateAfterRotation() {
  OnRequestUpdateLayout();
  if (auto* content = ContentOfCurrentRow()) content->OnOrientationChanged();
  View().ResetScrollPosition();
}

// --- input

void MeWindowController::OnSubscribe() {
  IMeWindowAppStateSender& app = *_settings.AppStateSender;
  View().KeepWhileOpen(app.RequestUpdate.Subscribe([this] { OnRequestUpdateLayout(); }));
  // Rows may have changed while the window was fading in or covered by a popup.
  OnRequestUpdateLayout();
  if (ui::TabBarController* tabBar = View().TabBar())
    tabBar->Subscribe([&app](base::TabBarButtonType tab) { app.OnTabBarClick(tab); },
                      [&app] { app.OnClickSound(); });
  View().KeepWhileOpen(View().BackButton().Subscribe([this] { OnContentBackClick(); }));
  ForEachControl(&MeWindowControl::Subscribe);
  SubscribeContent();
  if (auto* themes = ui::ThemeManager::Instance())
    View().KeepWhileOpen(
        themes->OnThemeChanged.Subscribe([this] { ForEachControl(&MeWindowControl::OnThemeChanged); }));
}

void MeWindowController::OnUnsubscribe() {
  ForEachControl(&MeWindowControl::Unsubscribe);
  UnsubscribeContent();
}

bool MeWindowController::OnBackKey() {
  const bool isContentOverList = !ScreenUtils::IsTablet() && ContentOfCurrentRow();
  if (isContentOverList) {
    OnContentBackClick();
    return true;
  }
  _settings.AppStateSender->OnClickSound();
  _settings.AppStateSender->OnBack();
  return true;
}

// --- panes

AbstractWindowContent* MeWindowController::ContentOfCurrentRow() const {
  return _current ? _current->SpawnedContent.Get() : nullptr;
}

void MeWindowController::TryShowContent(Model& model) {
  const bool isAlreadyShown = _current == &model && !_rowToOpenNext;
  if (isAlreadyShown) return;
  if (ScreenUtils::IsTablet()) return _current ? ReplacePaneOnTablet(model) : OpenPaneOnTablet(model);
  if (!_current) OpenPaneOnPhone(model);
}

void MeWindowController::ReplacePaneOnTablet(Model& model) {
  const bool hasPane = model.SpawnedContent || model.Settings->GetContentTemplateFunc;
  if (!hasPane) return;
  if (!ContentOfCurrentRow()) return OpenPaneOnTablet(model);
  // If the player taps several rows while the old pane is closing, only open the last one.
  const bool isOldPaneClosing = _rowToOpenNext != nullptr;
  _rowToOpenNext = &model;
  if (!isOldPaneClosing) ClosePaneThenOpenNextOnTablet();
}

void MeWindowController::ClosePaneThenOpenNextOnTablet() {
  const base::Ref<AbstractWindowContent> oldPane = ContentOfCurrentRow();
  _current->SpawnedControl->Deselect();
  UnsubscribeContent();
  const auto hideOldPane = [oldPane] { oldPane->HideLogic(); };
  const auto openNextPane = [this] {
    if (Model* next = std::exchange(_rowToOpenNext, nullptr)) OpenPaneOnTablet(*next);
  };
  if (ui::IHideAnimation* fadeOut = _current->HideAnimation)
    return fadeOut->PlayHide(hideOldPane, openNextPane);
  hideOldPane();
  openNextPane();
}

void MeWindowController::SetCurrent(Model& model) {
  View().ConfigureContentLayout(model.Settings->CustomContentPadding);
  if (!model.SpawnedContent) View().SpawnContent(model);
  _current = &model;
}

void MeWindowController::OpenPaneOnTablet(Model& model) {
  SetCurrent(model);
  const base::Ref<AbstractWindowContent> content = model.SpawnedContent;
  if (!content) return;
  model.ShowAnimation = content->node().Get<ui::IShowAnimation>();
  model.HideAnimation = content->node().Get<ui::IHideAnimation>();
  model.SpawnedControl->Select();
  ShowHeader(model);
  if (model.ShowAnimation)
    return model.ShowAnimation->PlayShow([content] { content->ShowLogic(); }, [this] { SubscribeContent(); });
  content->ShowLogic();
  SubscribeContent();
}

void MeWindowController::OpenPaneOnPhone(Model& model) {
  SetCurrent(model);
  const base::Ref<AbstractWindowContent> pane = model.SpawnedContent;
  if (!pane) {
    _current = nullptr;
    return;
  }
  const auto onSlideFinished = [this] { SubscribeContent(); };
  View().PlayShowModalContent(onSlideFinished);
  pane->ShowLogic();
  ShowHeader(model);
}

bool MeWindowController::CanReopenCurrentPane() const {
  if (!_current || !_current->IsAvailable()) return false;
  const bool opensByDefault = _current->Settings == _elements.DefaultElement;
  return opensByDefault || _settings.ShouldReopenContent;
}

void MeWindowController::RestoreContent() {
  if (!CanReopenCurrentPane()) _current = nullptr;
  _rowToOpenNext = nullptr;
  if (ContentOfCurrentRow()) return ShowCurrentContentInstantly();
  View().HideModalContentImmediately();
  if (_current || !ScreenUtils::IsTablet()) return;
  const auto defaultModel = std::ranges::find(_models, _elements.DefaultElement, &Model::Settings);
  if (defaultModel != _models.end() && defaultModel->IsAvailable()) OpenPaneOnTablet(*defaultModel);
}

void MeWindowController::ShowCurrentContentInstantly() {
  if (ScreenUtils::IsTablet()) _current->SpawnedControl->Select();
  View().ShowModalContentImmediately();
  View().ConfigureContentLayout(_current->Settings->CustomContentPadding);
  ContentOfCurrentRow()->ShowLogic();
  SubscribeContent();
  ShowHeader(*_current);
}

void MeWindowController::ShowHeader(const Model& model) {
  View().SetContentHeader(model.Settings->LocalizationKeyContentTitle,
                          model.Settings->ShowContentHeaderSeparator);
}

void MeWindowController::SubscribeContent() {
  if (!IsSubscribed() || !ContentOfCurrentRow() || _isContentSubscribed) return;
  _isContentSubscribed = true;
  ContentOfCurrentRow()->OnSubscribe();
}

void MeWindowController::UnsubscribeContent() {
  const bool wasSubscribed = _isContentSubscribed;
  _isContentSubscribed = false;
  if (wasSubscribed && ContentOfCurrentRow()) ContentOfCurrentRow()->OnUnsubscribe();
}

void MeWindowController::OnContentBackClick() {
  if (!_current) return;
  _settings.AppStateSender->OnClickSound();
  if (_current->Settings->PressActionContentBack) _current->Settings->PressActionContentBack(*_current);
  UnsubscribeContent();
  const auto onSlideFinished = [this] {
    UnsubscribeContent();  // a popup that was closed during the slide may have subscribed it again
    if (auto* content = ContentOfCurrentRow()) content->HideLogic();
    _current = nullptr;
  };
  View().PlayHideModalContent(onSlideFinished);
}

}  // namespace me
