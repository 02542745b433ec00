/*
 * Ties each member of a reward and of the manager's settings to the name it has in the
 * configuration, so renaming a string here means changing the XML too.
 */
#include "platform/ads/rewarded_settings.h"

#include "engine/content/assets.h"
#include "engine/draw/picture.h"

namespace platform {

void RewardedItem::Describe(engine::Fields& fields) {
  fields("key", Key);
  // This must stay between the two calls: Key has been read by now, and a record with only the key
  // "rewarded_hint" also gets "rewarded_hint" as its placement.
  if (Placement.empty()) Placement = Key;
  fields("placement", Placement);
  fields("countRewards", CountRewards);
  fields("freeAfter", FreeAfter);
  fields("showPopup", ShowPopup);
  fields("title", TitleKey);
  fields("description", DescriptionLocalizationKey);
  fields("customContent", CustomContent);
  fields("isGraphic", IsGraphicPopup);
  fields("withCounter", WithCounter);
  fields("sprite", Sprite);
  fields("customOkButton", CustomOkAdButton);
  fields("ok", ButtonOkKey);
  fields("customCancelButton", CustomCancelButton);
  fields("cancel", ButtonCancelKey);
  fields("specialButton", SpecialButton);
  fields("specialCountReward", SpecialCountReward);
  fields("specialPrice", SpecialPrice);
}

void RewardedManagerSettings::Describe(engine::Fields& fields) {
  fields("waitSeconds", WaitSeconds);
  fields("item", Items);
}

}  // namespace platform
