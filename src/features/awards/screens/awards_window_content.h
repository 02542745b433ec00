// The awards gallery, used in its own window and in the "Me" tab. Opening a tab marks its awards as seen.
#pragma once

#include "features/awards/screens/awards_toast_controller.h"
#include "features/awards/screens/tabs_viewers.h"
#include "features/me/window_content.h"
#include "ui/controls/segmented_controls.h"

namespace awards {

struct AwardsWindowContentData {
  base::Ref<ui::ToastController> ToastController;  // belongs to the window that contains the gallery
};

class AwardsWindowContent final : public engine::Component {
 public:
  // Fields: head (contains the tab buttons; hidden if there is only one tab), segments (the tab buttons),
  // viewer (below the head)
  void Describe(engine::Fields& fields) override;

  void OnInit(const AwardsWindowContentData& data);
  void ShowLogic();
  void OnSubscribe();  // the gallery accepts input from now on
  void OnUnsubscribe();
  void BeforeHideWithTransition() { _toast->OnHideScreen(true); }
  void HideLogic();
  void OnUnload() { _toast->OnUnloadScreen(); }
  void OnOrientationChanged();

  base::Signal<> TabChanged;  // raised after a tap on a tab button

 private:
  bool HasSegments() const { return _tabs.size() > 1; }
  AwardType GetTypeOfTab(int index) const;
  void CreateTabButtons();
  void ShowBadges();
  void SetTabWatched();
  void SelectTab(int index);
  void OnTabClick(int index);
  void OnSwiped(int index);

  const AwardsGallery* const _gallery = AwardsGallery::Instance();
  base::Ref<engine::Node> _head;
  base::Ref<ui::SegmentedControls> _segments;
  base::Ref<AwardsTabsViewerBase> _viewer;
  std::optional<AwardsToastController> _toast;
  std::vector<AwardsTabType> _tabs;
  int _currentIndex = 0;  // kept while the gallery is hidden
  base::Scope _subscriptionsUntilHidden;
  base::Scope _inputSubscriptions;
};

// Shows the gallery in the "Me" tab.
class MeAwardsWindowContent final : public me::AbstractWindowContent {
 public:
  void Describe(engine::Fields& fields) override { fields("content", _content); }
  void OnInit(const std::any& data) override {
    _content->OnInit(std::any_cast<const AwardsWindowContentData&>(data));
  }
  void ShowLogic() override;
  void OnSubscribe() override { _content->OnSubscribe(); }
  void OnUnsubscribe() override { _content->OnUnsubscribe(); }
  void HideLogic() override { _content->HideLogic(); }
  void OnUnload() override { _content->OnUnload(); }
  void OnOrientationChanged() override { _content->OnOrientationChanged(); }

 private:
  base::Ref<AwardsWindowContent> _content;
};

}  // namespace awards
