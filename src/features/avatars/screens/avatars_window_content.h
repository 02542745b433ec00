// The player's current avatar and the list of all avatars. Used in the "Me" tab and in the avatars window.
#pragma once

#include "features/avatars/avatars_controller.h"
#include "features/avatars/screens/avatars_tabs_viewer.h"
#include "features/me/window_content.h"
#include "ui/controls/segmented_controls.h"
#include "ui/device/safe_area.h"

namespace avatars {

class AvatarsWindowContent final : public me::AbstractWindowContent {
 public:
  // Fields: viewer, segments (the tab buttons), line, safeArea (optional; keeps the list above the bottom
  // inset), segmentsHeight, topOffset, bottomOffset
  void Describe(engine::Fields& fields) override;
  void OnLateUpdate() override;

  void OnInit(const std::any& data) override;
  void ShowLogic() override;
  void HideLogic() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnOrientationChanged() override;

  base::Signal<> TabChanged;

 private:
  static AvatarsController& Avatars() { return AvatarsController::Instance(); }

  bool HasSegments() const { return _tabs.size() > 1; }
  AvatarType CurrentTab() const { return _tabs[static_cast<std::size_t>(_currentIndex)]; }
  void UpdateCatalogues() const;
  void ConfigureSegmentedAndHeights();
  void OnTabClick(int index);
  void OnTabChanged(int index);

  base::Ref<AvatarsTabsViewer> _viewer;
  base::Ref<ui::SegmentedControls> _segmentedControls;
  base::Ref<engine::Node> _lineUnderSegments;
  base::Ref<ui::SafeAreaContent> _safeArea;
  float _segmentsParentHeight = 60;
  float _topOffset = 16;
  float _bottomOffset = 24;

  std::vector<AvatarType> _tabs;
  int _currentIndex = 0;  // kept while the content is hidden
};

}  // namespace avatars
