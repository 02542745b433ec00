// Tells the player, once in a showing of the gallery, that a picture of a tab in view can't be loaded.
#pragma once

#include <set>

#include "features/awards/screens/awards_gallery.h"
#include "ui/controls/timed_toast.h"

namespace awards {

class AwardsToastController {
 public:
  AwardsToastController(const AwardsGallery& gallery, base::Ref<ui::ToastController> toast)
      : _gallery(gallery), _toast(std::move(toast)) {}

  // The kinds of awards that are in view.
  void SetAwardType(AwardType type) { _awardTypes = {type}; }
  void AddAwardType(AwardType type) { _awardTypes.insert(type); }
  void RemoveAwardType(AwardType type) { _awardTypes.erase(type); }

  void OnShowScreen();
  void Subscribe();  // a failure before this is shown now
  void Unsubscribe();
  void OnHideScreen(bool animated) { _message.Hide(animated); }
  void OnUnloadScreen();
  void OnOrientationChanged();

 private:
  void OnAwardLoadFail(AwardType type);
  void ShowToast();

  const AwardsGallery& _gallery;
  base::Ref<ui::ToastController> _toast;  // none: nothing is shown
  std::set<AwardType> _awardTypes;
  bool _isSubscribed = false;
  bool _isRequested = false;
  ui::TimedToast _message;
  base::Subscription _failures;
};

}  // namespace awards
