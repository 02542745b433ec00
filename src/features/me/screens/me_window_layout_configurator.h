// Where the Me window has its list and its pane: side by side on tablets, one over the other on phones.
#pragma once

#include "engine/controls/scroll_view.h"
#include "features/me/screens/me_window_settings.h"

namespace me {

class MeWindowLayoutConfigurator final : public engine::Component {
 public:
  // controls (the list's area), scroll, separator, content (the pane's area), pane (where panes stand)
  void Describe(engine::Fields& fields) override;

  void ConfigureWindowLayout(const MeWindowLayoutSettings& settings, float tabBarHeight);
  void ConfigureContentLayout(const MeWindowLayoutSettings& settings, float tabBarHeight,
                              const std::optional<MeWindowElementContentPaddingSettings>& padding);
  void UpdateScrollAvailability();  // a list that fits stands still
  void ResetScrollPosition();

  engine::Node& ControlsParent() const { return _scroll->Content(); }
  engine::Node& ContentArea() const { return *_contentArea; }
  engine::Node& ContentParent() const { return *_contentParent; }

 private:
  base::Ref<engine::Node> _controlsArea;
  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Node> _separator;
  base::Ref<engine::Node> _contentArea;
  base::Ref<engine::Node> _contentParent;
};

}  // namespace me
