/*
 * Connects the rows, their groups and the pane area to the life of the window. Open gets the list
 * of rows and creates or removes models to match it, so rows that stay in the list keep their
 * control and their pane. OnShow lays out the rows and lets the pane area restore a pane. Input is
 * connected separately in OnSubscribe. A tap on a row comes back through PressActionInner to the
 * pane area, which decides what to open.
 */
#include "features/me/screens/me_window_controller.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "core/scene/frames.h"
#include "ui/themes/theme_manager.h"

namespace me {

std::string MeWindowController::ScreenId() const {
  return _settings.ScreenId.empty() ? std::string(DefaultScreenId) : _settings.ScreenId;
}

void MeWindowController::OnInit() {
  // Must happen before Open, which may already call Forget on the pane area.
  _paneArea.emplace(*this, View());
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
    _paneArea->Open(model);
  };
  for (const auto& row : _elements.ElementsList) {
    // Settings are compared by address. A new object with equal contents counts as a new row, and
    // the old one is removed.
    if (std::ranges::find(_models, row, &Model::Settings) != _models.end()) continue;
    // The pane area and the controls keep pointers to models. A std::list never moves its
    // elements, so these stay valid when rows are added or removed.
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
    // The model is destroyed when this lambda returns true, so the pane area must drop its
    // pointers first.
    _paneArea->Forget(model);
    return true;
  });
}

void MeWindowController::ForEachControl(void (MeWindowControl::*operation)()) {
  for (const Model& model : _models) (*model.SpawnedControl.*operation)();
}

void MeWindowController::OnRequestUpdateLayout() {
  // Two passes are needed, because the corners and lines of a row depend on which other rows of
  // its group are visible. If the last of three rows disappears, the second one has to get the
  // round bottom corners.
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
  // Shows even unavailable rows and clears the selection. The layout update must therefore follow
  // to hide them, and Restore must come later still, because it selects the row of the open pane.
  ForEachControl(&MeWindowControl::ShowLogic);
  OnRequestUpdateLayout();
  const auto defaultRow = std::ranges::find(_models, _elements.DefaultElement, &Model::Settings);
  // Without a matching default row, null is passed, and no pane opens by default.
  _paneArea->Restore(defaultRow == _models.end() ? nullptr : &*defaultRow, _settings.ShouldReopenContent);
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
    // Runs before the clean-up, so if it shows the window again, the rows and the pane are left as
    // they are.
    ui::Run(onComplete);
    // `onComplete` may have unloaded the window or shown it again.
    if (!self || IsUnloaded() || IsShown()) return;
    if (View().TabBar()) View().TabBar()->Hide();
    ForEachControl(&MeWindowControl::HideLogic);
    _paneArea->Hide();
  };
  AbstractWindowController::OnHide(playAnimation, onHidden);
}

void MeWindowController::OnUnload() {
  _rotationRoutine.Stop();
  // Panes that were never opened have no content to unload.
  for (const Model& model : _models)
    if (model.SpawnedContent) model.SpawnedContent->OnUnload();
}

void MeWindowController::OnOrientationChanged(ui::VardScreenOrientation) {
  // Drops the delayed update of an earlier rotation, so that at most one is pending.
  _rotationRoutine.Stop();
  View().ConfigureWindowLayout();
  _paneArea->ConfigureLayout();
  // A hidden window needs no row update here, because OnShow does one.
  if (!View().node().IsActive()) return;
  UpdateAfterRotation();
  constexpr int RotationFrames = 3;
  // The rows are laid out at once and again three frames later.
  _rotationRoutine = core::DelayFrames([this] { UpdateAfterRotation(); }, RotationFrames, &View());
}

void MeWindowController::UpdateAfterRotation() {
  OnRequestUpdateLayout();
  if (auto* pane = _paneArea->Pane()) pane->OnOrientationChanged();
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
  // OnShow may have restored a pane before the window accepted input. Such a pane is subscribed
  // here.
  _paneArea->Subscribe();
  if (auto* themes = ui::ThemeManager::Instance())
    View().KeepWhileOpen(
        themes->OnThemeChanged.Subscribe([this] { ForEachControl(&MeWindowControl::OnThemeChanged); }));
}

void MeWindowController::OnUnsubscribe() {
  ForEachControl(&MeWindowControl::Unsubscribe);
  _paneArea->Unsubscribe();
}

bool MeWindowController::OnBackKey() {
  // On phones, the back key first closes the pane and leaves the window open. On tablets, the pane
  // is beside the list, so the key goes straight to OnBack.
  const bool isPaneOverList = !core::ScreenUtils::IsTablet() && _paneArea->Pane();
  if (isPaneOverList) {
    OnContentBackClick();
    return true;
  }
  _settings.AppStateSender->OnClickSound();
  _settings.AppStateSender->OnBack();
  return true;
}

void MeWindowController::OnContentBackClick() {
  // CloseOnPhone uses the current row without checking it for null.
  if (!_paneArea->CurrentRow()) return;
  _settings.AppStateSender->OnClickSound();
  _paneArea->CloseOnPhone();
}

}  // namespace me
