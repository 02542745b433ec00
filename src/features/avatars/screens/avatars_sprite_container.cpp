#include "features/avatars/screens/avatars_sprite_container.h"

#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/avatars_settings.h"
#include "features/avatars/rules/avatars_data_controller.h"

namespace avatars {

void AvatarsThemedComponent::SetKey(std::string key) {
  _colour.Key = std::move(key);
  if (const auto* themes = ui::ThemeManager::Instance()) OnApply(*themes);
}

void AvatarsSpriteContainer::Describe(engine::Fields& fields) {
  PictureHolder::Describe(fields);
  fields("defaultImage", _defaultImage);
  fields("background", _background);
  fields("backgroundKeyEnabled", _backgroundKeyEnabled);
  fields("backgroundKeyDisabled", _backgroundKeyDisabled);
}

void AvatarsSpriteContainer::RequestAvatar(const AvatarModel* avatar, int delayFrames) {
  AvatarsController& avatars = AvatarsController::Instance();
  if (!avatar || !avatars.GetAvatarsController(avatar->Type())) return RequestDefault();
  const engine::PictureRequest request = avatars.GetAvatar(avatar->Id, avatar->Type());
  if (delayFrames == 0)
    Load(request);
  else
    LoadLater(request, delayFrames);
}

void AvatarsSpriteContainer::LoadLater(engine::PictureRequest request, int delayFrames) {
  // Make the wait a request of its own, so that the next request cancels it. It never returns a picture.
  const auto waitThenLoad = [this, request = std::move(request),
                             delayFrames](const engine::PictureCallback& /*neverCalled*/) {
    const engine::RoutineHandle delay =
        core::DelayFrames([this, request] { Load(request); }, delayFrames, this);
    return base::Subscription([delay] { delay.Stop(); });
  };
  Load(waitThenLoad);
}

void AvatarsSpriteContainer::RequestDefault() {
  _defaultImage->SetPicture(AvatarsController::Instance().Settings().DefaultAvatar);
  ShowDefault();
}

void AvatarsSpriteContainer::SetBackground(bool isEnabled) {
  _background->SetKey(isEnabled ? _backgroundKeyEnabled : _backgroundKeyDisabled);
}

void AvatarsUserAvatar::OnEnable() {
  const auto* avatars = core::ProjectContext::GetInstance<AvatarsController>();
  const bool hasAvatars = avatars && avatars->IsEnabled();
  _spriteContainer->node().SetActive(hasAvatars);
  if (!hasAvatars) return;
  AvatarsDataController& store = avatars->DataController();
  const auto updateBackground = [this, &store](ui::PictureHolder::State state) {
    const AvatarBasicModel* basicAvatar = store.GetBasicModel(store.Data.UserAvatarId);
    const bool isPictureShown = state == ui::PictureHolder::State::Shown;
    _spriteContainer->SetBackground(isPictureShown && basicAvatar && basicAvatar->IsUnlocked());
  };
  _subscriptions.Listen(_spriteContainer->StateChanged, updateBackground);
  const auto showAvatar = [this, &store] { _spriteContainer->RequestAvatar(store.GetUserAvatarModel()); };
  _subscriptions.Listen(store.UserAvatarChanged, showAvatar);
  showAvatar();
}

void AvatarsUserAvatar::OnDisable() {
  _subscriptions.Clear();
  if (_spriteContainer && !node().IsDestroyed()) _spriteContainer->Clear();
}

}  // namespace avatars
