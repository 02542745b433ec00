// Positions the list and the pane of the "Me" window. On tablets, they are side by side. On phones, an open
// pane covers the list.
#pragma once

#include "engine/controls/scroll_view.h"
#include "features/me/screens/me_window_settings.h"

namespace me {

class MeWindowLayoutConfigurator final : public engine::Component {
 public:
  // Fields: controls (the area of the list), scroll, fixedRows (the parent of the rows that don't scroll),
  // separator, content (the area of the pane), pane (the parent of the panes)
  void Describe(engine::Fields& fields) override;

  void ConfigureWindowLayout(const MeWindowLayoutSettings& settings, float tabBarHeight);
  void ConfigureContentLayout(const MeWindowLayoutSettings& settings, float tabBarHeight,
                              const std::optional<MeWindowElementContentPaddingSettings>& padding);
  void UpdateScrollAvailability();  // turns scrolling off if the whole list fits
  void ResetScrollPosition();

  engine::Node& ControlsParent() const { return _scroll->Content(); }
  engine::Node& FixedControlsParent() const { return *_fixedRows; }
  engine::Node& ContentArea() const { return *_contentArea; }
  engine::Node& ContentParent() const { return *_contentParent; }

 private:
  base::Ref<engine::Node> _listArea;
  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Node> _fixedRows;
  base::Ref<engine::Node> _separator;
  base::Ref<engine::Node> _contentArea;
  base::Ref<engine::Node> _contentParent;
};

}  // namespace me
