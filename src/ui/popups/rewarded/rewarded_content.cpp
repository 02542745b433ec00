/*
 * Fills the content of the reward popup and sizes it: Setup lets the derived class fill in its
 * part, then applies the height that this class reports.
 */
#include "ui/popups/rewarded/rewarded_content.h"

#include "core/settings/remote_rules.h"

namespace ui {

void RewardedPopupContentBase::Setup(const platform::RewardedItem& item) {
  ConfigureUi(item);
  // This has to follow ConfigureUi, because a text block is measured with its current text: a text
  // 40 high gives 40 + 8 + 24 = 72 with the default offsets.
  node().SetSizeDelta({0, GetHeight()});
}

void RewardedPopupContentSprite::Describe(engine::Fields& fields) {
  fields("icon", _icon);
  fields.Optional("counter", _counterText);
  fields("height", _height);
}

void RewardedPopupContentSprite::ConfigureUi(const platform::RewardedItem& item) {
  _icon->SetPicture(item.Sprite);
  _icon->SetNativeSize();
  if (_counterText) _counterText->SetKey("rewarded_rewards_count_mask", item.CountRewards);
}

void RewardedPopupContentText::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("offsetTop", _offsetTop);
  fields("offsetBottom", _offsetBottom);
}

void RewardedPopupContentText::ConfigureUi(const platform::RewardedItem& item) {
  _text->SetKey(item.DescriptionLocalizationKey);
}

// Ignores the item's own description and puts the mistake count into a plural text.
void RewardedPopupDynamicMistakesDescription::ConfigureUi(const platform::RewardedItem&) {
  _text->SetKey("game_over_description_plural", core::MechanicsHelper::GetMaxMistakesCount());
}

}  // namespace ui
