// Shows a toast if a picture on a visible tab can't be loaded, but only once each time the gallery is opened.
#pragma once

#include <set>

#include "features/awards/screens/awards_gallery.h"
#include "ui/controls/timed_toast.h"

namespace awards {

class AwardsToastController {
 public:
  AwardsToastController(const AwardsGallery& gallery, base::Ref<ui::ToastController> toast)
      : _gallery(gallery), _toast(std::move(toast)) {}

  // These functions store which types of awards are on the visible tabs. Other types never cause a toast.
  void SetAwardType(AwardType type) { _awardTypes = {type}; }
  void AddAwardType(AwardType type) { _awardTypes.insert(type); }
  void RemoveAwardType(AwardType type) { _awardTypes.erase(type); }

  void OnShowScreen();  // forgets the types, and watches for the first failure from now on
  void Subscribe();     // the player can see the toast from now on, so shows it if loading has already failed
  void Unsubscribe();   // also stops watching until the next OnShowScreen
  void OnHideScreen(bool animated) { _timedToast.Hide(animated); }
  void OnUnloadScreen();
  void OnOrientationChanged();

 private:
  void OnAwardLoadFail(AwardType type);
  void ShowToast();

  const AwardsGallery& _gallery;
  base::Ref<ui::ToastController> _toast;  // if null, nothing is shown
  std::set<AwardType> _awardTypes;
  bool _isSubscribed = false;  // the gallery accepts input, so a toast can be shown
  bool _isRequested = false;   // Subscribe() must show the toast, because a picture couldn't be loaded
  ui::TimedToast _timedToast;
  base::Subscription _failureSubscription;
};

}  // namespace awards
