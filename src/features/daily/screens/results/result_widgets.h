// The list of widgets on the screen after a daily challenge level.
#pragma once

#include "engine/canvas/groups.h"
#include "engine/controls/scroll_view.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/win_columns.h"

namespace daily {

class ResultWidgets final : public engine::Component {
 public:
  // Fields: scroll, spacer (a template), columns, above (the space at the top of the list), main (the title,
  // the star and the description), star, topVeil, stillConfetti (fades out on phones when the list is
  // scrolled, because the widgets would cover parts of it)
  void Describe(engine::Fields& fields) override;
  void OnUpdate() override;

  // Shows only widgets for which `configureWidget` returns true.
  void UpdateWidgets(const game::WinScreenWidgets& wrappers,
                     const std::function<bool(game::AbstractWidgetController&)>& configureWidget);
  void ClearWidgets();
  game::WinScreenWidgets Wrappers() const;
  void ForEach(std::string_view hook,
               const std::function<void(game::AbstractWidgetController&)>& action) const;
  engine::Sequence RevealWidgets();  // shows the widgets one after another
  void ScrollToTop();

 private:
  struct ShownWidget {
    std::shared_ptr<game::WinScreenWidgetWrapper> wrapper;
    base::Ref<engine::Node> spacer;  // the gap below the widget; null for the last one
  };
  // Returns null if `configureWidget` has rejected the widget.
  game::AbstractWidgetController* TryCreateWidget(
      game::WinScreenWidgetWrapper& wrapper,
      const std::function<bool(game::AbstractWidgetController&)>& configureWidget);
  void OnWidgetStateChanged();
  void UpdateWidgetLayout(bool hasWidgets);
  void SetGaps(float height);
  void FillSpaceAboveWidgets();

  base::Ref<engine::ScrollView> _scroll;
  engine::Template _spacer;
  base::Ref<menu::WinColumns> _columns;
  base::Ref<engine::LayoutElement> _above;
  base::Ref<engine::Column> _main;
  base::Ref<engine::LayoutElement> _star;
  base::Ref<engine::OpacityGroup> _stillConfetti;
  base::Ref<engine::OpacityGroup> _topFadingEdge;
  std::vector<ShownWidget> _shownWidgets;
  bool _hasWidgets = false;
};

}  // namespace daily
