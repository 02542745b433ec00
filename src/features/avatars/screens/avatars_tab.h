// A tab with all basic avatars, or with the special avatars that the player has received.
#pragma once

#include "features/avatars/avatars_controller.h"
#include "features/avatars/screens/avatars_cell_view.h"
#include "features/avatars/screens/avatars_tooltip.h"
#include "ui/device/device_specific.h"
#include "ui/lists/recycling_list.h"

namespace avatars {

class AvatarsCatalogControllerBase;

// Shown instead of the avatars while there is no catalogue. Contains a loading animation or a retry button.
class AvatarsRetryRowView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: offline, loader, button
  void OnCreate() override;
  void OnDisable() override { _updateSubscription = {}; }

  void SetupView(AvatarsCatalogControllerBase& catalog);  // also requests the catalogue
  base::Signal<> CatalogReceived;

 private:
  void RequestCatalog();
  void UpdateState();

  base::Ref<engine::Node> _retryContent;
  base::Ref<engine::Node> _loaderContent;
  base::Ref<engine::Button> _retryButton;
  AvatarsCatalogControllerBase* _catalog = nullptr;
  base::Subscription _updateSubscription;
};

class AvatarsTab final : public engine::Component {
 public:
  // Fields: type, list, retry, empty, tooltip (optional), countInRow, and three heights: picture,
  // smallPicture, description.
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnLateUpdate() override { _pictures.EndFrame(); }

  AvatarType Type() const { return _type; }
  void OnShow(float topOffset, float bottomOffset);  // does nothing if the tab is already shown
  void OnHide();                                     // keeps the rows, because the tab is still sliding away
  void Release();
  bool IsShown() const { return _isShown; }
  void SetupScroller();  // creates the rows again
  void ResetScroller() { _list->SetScrollOffset(0); }
  float ScrollOffset() const { return _list->ScrollOffset(); }

 private:
  static AvatarsController& Avatars() { return AvatarsController::Instance(); }

  bool HasAvatars() const;
  static bool NeedSmallAvatars();
  float GetRowHeight(int index) const;
  void ShowRows();
  void OnCellClick(const AvatarsCellView& cell);

  AvatarType _type = AvatarType::Basic;
  base::Ref<ui::RecyclingList> _list;
  base::Ref<AvatarsRetryRowView> _retry;
  base::Ref<engine::Node> _emptyMessage;
  base::Ref<AvatarsTooltip> _tooltip;
  ui::DeviceSpecificInt _countInRow;
  float _pictureHeight = 96;
  float _smallPictureHeight = 80;
  float _descriptionHeight = 44;

  std::vector<AvatarsRowData> _rows;
  PictureQueue _pictures;
  AvatarId _lastClicked = DefaultAvatarId;
  bool _isShown = false;
};

}  // namespace avatars
