// Creates, shows and destroys the widgets of a win screen, and the spacers between them.
#pragma once

#include "game/flow/hooks/win_widgets.h"
#include "game/flow/hooks/window_records.h"

namespace menu {

class WinScreenView;

struct WidgetHelper {
  static constexpr float SpaceBetweenWidgets = 24;
  static constexpr float WinScreenTabletWidgetWidth = 375;
};

class WinScreenWidgetsController {
 public:
  // `view` must outlive this object.
  WinScreenWidgetsController(WinScreenView& view, ui::Action openStatistics)
      : _view(view), _openStatistics(std::move(openStatistics)) {}

  void UpdateWidgets(const game::WinScreenSettings& settings);
  void Subscribe();
  void UnSubscribe();
  void Show();  // called when the player returns from another window
  void Hide();
  void ShowWidgets();  // shows the widgets one by one when the screen first opens
  void CompleteReveal();
  void PlayWidgetAnimationIfNeeded();
  void ClearWidgets();

 private:
  struct WidgetEntry {
    std::shared_ptr<game::WinScreenWidgetWrapper> wrapper;
    base::Ref<engine::Node> spacer;  // the space above the widget; null for the first one
  };
  void CreateWidget(game::WinScreenWidgetWrapper& wrapper);
  // Returns false if the widget has nothing to show.
  bool Configure(game::WinScreenWidgetWrapper& wrapper, const game::WinScreenSettings& settings) const;
  static void DestroyWidget(const WidgetEntry& entry);
  void OnWidgetStateChanged();
  template <class Action>
  void ForEachWidget(std::string_view hookName, Action action);
  game::WinScreenWidgets Wrappers() const;

  WinScreenView& _view;
  ui::Action _openStatistics;
  std::vector<WidgetEntry> _widgets;  // from top to bottom
};

}  // namespace menu
