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
    const bool isLast = wrapper == settings.WidgetWrappers.back();
    Add(wrapper, isLast);
  }
  // Remove widgets that have nothing to show, and the spacers below them.
  std::vector<WidgetEntry> widgetsWithContent;
  for (const WidgetEntry& entry : _widgets) {
    const bool hasContent = Configure(entry, settings);
    if (hasContent)
      widgetsWithContent.push_back(entry);
    else
      DestroyWidget(entry);
  }
  _widgets = std::move(widgetsWithContent);
  if (!_widgets.empty() && _widgets.back().spacer) _widgets.back().spacer->Destroy();
}

bool WinScreenWidgetsController::Configure(const WidgetEntry& entry,
                                           const game::WinScreenSettings& settings) const {
  bool hasContent = false;
  entry.wrapper->Try("Configure", [&](auto& widget) {
    auto* settingsDrivenWidget = dynamic_cast<SettingsDrivenWidget*>(&widget);
    hasContent = !settingsDrivenWidget || settingsDrivenWidget->Configure(settings, _openStatistics);
  });
  return hasContent;
}

void WinScreenWidgetsController::DestroyWidget(const WidgetEntry& entry) {
  entry.wrapper->DestroyInstance();
  if (entry.spacer) entry.spacer->Destroy();
}

void WinScreenWidgetsController::Add(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper,
                                     bool isLast) {
  engine::Node& content = _view.ScrollContent();
  wrapper->CreateInstance(content, [this] { OnWidgetStateChanged(); });
  auto* widget = wrapper->Instance();
  auto* element = widget ? widget->node().Get<engine::LayoutElement>() : nullptr;
  if (element && core::ScreenUtils::IsTablet()) {
    const base::Insets& padding = content.Get<engine::Column>()->Settings().padding;
    element->SetPreferred(
        {WidgetHelper::WinScreenTabletWidgetWidth - padding.left - padding.right, element->Preferred().y});
    element->SetFlexible({0, element->Flexible().y});
  }
  WidgetEntry entry{wrapper, nullptr};
  if (!isLast) entry.spacer = _view.CreateSpacer(WidgetHelper::SpaceBetweenWidgets);
  _widgets.push_back(std::move(entry));
}

void WinScreenWidgetsController::OnWidgetStateChanged() {
  for (const WidgetEntry& entry : _widgets)
    if (entry.spacer && entry.wrapper->Instance())
      entry.spacer->SetActive(entry.wrapper->Instance()->node().IsSelfActive());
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
