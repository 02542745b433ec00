#include "menu/win/win_screen_widgets_controller.h"

#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "menu/win/settings_driven_widget.h"
#include "menu/win/win_screen_view.h"

namespace menu {

template <class Action>
void WinScreenWidgetsController::ForEachWidget(std::string_view hookName, Action action) {
  for (const auto& wrapper : Wrappers()) wrapper->Try(hookName, action);
}

game::WinScreenWidgets WinScreenWidgetsController::Wrappers() const {
  game::WinScreenWidgets wrappers;
  for (const WidgetEntry& entry : _widgets) wrappers.push_back(entry.wrapper);
  return wrappers;
}

void WinScreenWidgetsController::UpdateWidgets(const game::WinScreenSettings& settings) {
  ClearWidgets();
  for (const auto& wrapper : settings.WidgetWrappers) {
    WidgetEntry entry{wrapper, nullptr};
    if (!_widgets.empty()) entry.spacer = _view.CreateSpacer(WidgetHelper::SpaceBetweenWidgets);
    CreateWidget(*wrapper);
    if (Configure(*wrapper, settings))
      _widgets.push_back(std::move(entry));
    else
      DestroyWidget(entry);
  }
  OnWidgetStateChanged();
}

bool WinScreenWidgetsController::Configure(game::WinScreenWidgetWrapper& wrapper,
                                           const game::WinScreenSettings& settings) const {
  bool hasContent = false;
  wrapper.Try("Configure", [&](auto& widget) {
    auto* settingsDrivenWidget = dynamic_cast<SettingsDrivenWidget*>(&widget);
    hasContent = !settingsDrivenWidget || settingsDrivenWidget->Configure(settings, _openStatistics);
  });
  return hasContent;
}

void WinScreenWidgetsController::DestroyWidget(const WidgetEntry& entry) {
  entry.wrapper->DestroyInstance();
  if (entry.spacer) entry.spacer->Destroy();
}

void WinScreenWidgetsController::CreateWidget(game::WinScreenWidgetWrapper& wrapper) {
  engine::Node& content = _view.ScrollContent();
  wrapper.CreateInstance(content, [this] { OnWidgetStateChanged(); });
  auto* widget = wrapper.Instance();
  auto* element = widget ? widget->node().Get<engine::LayoutElement>() : nullptr;
  if (!element || !core::ScreenUtils::IsTablet()) return;
  const base::Insets& padding = content.Get<engine::Column>()->Settings().padding;
  element->SetPreferred(
      {WidgetHelper::WinScreenTabletWidgetWidth - padding.left - padding.right, element->Preferred().y});
  element->SetFlexible({0, element->Flexible().y});
}

// Hides the space below each widget that is hidden.
void WinScreenWidgetsController::OnWidgetStateChanged() {
  for (std::size_t i = 1; i < _widgets.size(); ++i) {
    const auto* widgetAbove = _widgets[i - 1].wrapper->Instance();
    const auto& spacer = _widgets[i].spacer;
    if (spacer && widgetAbove) spacer->SetActive(widgetAbove->node().IsSelfActive());
  }
}

void WinScreenWidgetsController::Subscribe() {
  ForEachWidget("Subscribe", [](auto& widget) { widget.Subscribe(); });
}
void WinScreenWidgetsController::UnSubscribe() {
  ForEachWidget("Unsubscribe", [](auto& widget) { widget.Unsubscribe(); });
}
void WinScreenWidgetsController::Hide() {
  ForEachWidget("Hide", [](auto& widget) { widget.Hide(); });
}
void WinScreenWidgetsController::Show() {
  for (const auto& wrapper : Wrappers()) wrapper->Try("Show", [&](auto&) { wrapper->Show(false); });
}

void WinScreenWidgetsController::ShowWidgets() {
  _view.ShowWidgetsAnimation(Wrappers());
}

void WinScreenWidgetsController::CompleteReveal() {
  ForEachWidget("CompleteReveal", [](auto& widget) { widget.engine().GetTweens().CompleteAll(widget); });
}

void WinScreenWidgetsController::PlayWidgetAnimationIfNeeded() {
  _view.PlayWidgetAnimationIfNeeded(Wrappers());
}

void WinScreenWidgetsController::ClearWidgets() {
  const std::vector<WidgetEntry> widgets = std::exchange(_widgets, {});
  for (const WidgetEntry& entry : widgets) DestroyWidget(entry);
}

}  // namespace menu
