// The widgets of one win screen, from their making to their end, each with the space that follows it.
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
  // `view` outlives it.
  WinScreenWidgetsController(WinScreenView& view, ui::Action openStatistics)
      : _view(view), _openStatistics(std::move(openStatistics)) {}

  void UpdateWidgets(const game::WinScreenSettings& settings);
  void Subscribe();
  void UnSubscribe();
  void Show();  // once more, when the player comes back
  void Hide();
  void ShowWidgets();  // one by one, for the first time
  void CompleteReveal();
  void PlayWidgetAnimationIfNeeded();
  void ClearWidgets();

 private:
  struct Entry {
    std::shared_ptr<game::WinScreenWidgetWrapper> wrapper;
    base::Ref<engine::Node> spacer;  // below it; none after the last one
  };
  void Add(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper, bool isLast);
  void OnWidgetStateChanged();
  template <class Action>
  void ForEach(std::string_view hook, Action action);
  game::WinScreenWidgets Wrappers() const;

  WinScreenView& _view;
  ui::Action _openStatistics;
  std::vector<Entry> _widgets;
};

}  // namespace menu
