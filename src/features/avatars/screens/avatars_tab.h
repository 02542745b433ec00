// The page of one type of avatars: its rows, or why there are none.
#pragma once

#include "features/avatars/screens/avatars_cell_view.h"
#include "features/avatars/screens/avatars_tooltip.h"
#include "ui/device/device_specific.h"
#include "ui/lists/recycling_list.h"

namespace avatars {

class AvatarsCatalogControllerBase;

// Stands for the rows while there is no catalogue: a spinner, or a button to try again.
class AvatarsRetryRowView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // offline, loader, button
  void OnCreate() override;
  void OnDisable() override { _update = {}; }

  void SetupView(AvatarsCatalogControllerBase& catalog);  // asks for it
  base::Signal<> CatalogArrived;

 private:
  void RequestCatalog();
  void UpdateState();

  base::Ref<engine::Node> _retryContent;
  base::Ref<engine::Node> _loaderContent;
  base::Ref<engine::Button> _retryButton;
  AvatarsCatalogControllerBase* _catalog = nullptr;
  base::Subscription _update;
};

class AvatarsTab final : public engine::Component {
 public:
  // type, list, retry, empty, tooltip, countInRow, and the heights picture, smallPicture, description
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnLateUpdate() override { _pictures.EndFrame(); }

  AvatarType Type() const { return _type; }
  void OnShow(float topOffset, float bottomOffset);  // nothing while it is shown
  void OnHide();                                     // the rows stay, for the page is still sliding away
  void Release();
  bool IsShown() const { return _isShown; }
  void SetupScroller();  // builds the rows anew
  void ResetScroller() { _list->SetOffset(0); }
  float ScrolledBy() const { return _list->Offset(); }

 private:
  bool HasAvatars() const;
  bool NeedSmallAvatars() const;
  float LengthOfRow(int index) const;
  void OnCellClick(const AvatarsCellView& cell);

  AvatarType _type = AvatarType::Basic;
  base::Ref<ui::RecyclingList> _list;
  base::Ref<AvatarsRetryRowView> _retry;
  base::Ref<engine::Node> _empty;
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
