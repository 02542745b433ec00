// The content of the popup that offers a reward for watching a video. A reward can define its own content.
#pragma once

#include "engine/draw/image.h"
#include "platform/ads/rewarded_settings.h"
#include "ui/texts/localized_text.h"

namespace ui {

class RewardedPopupContentBase : public engine::Component {
 public:
  virtual void Setup(const platform::RewardedItem& item);
  virtual float GetHeight() const = 0;

 protected:
  virtual void ConfigureUi(const platform::RewardedItem& /*item*/) {}
};

// Shown if no video is available.
class RewardedPopupContentNoAds final : public RewardedPopupContentBase {
 public:
  void Describe(engine::Fields& fields) override { fields("height", _height); }
  float GetHeight() const override { return _height; }

 private:
  float _height = 134;
};

// Shows a picture of the reward and, if the layout has a label for it, the number of rewards.
class RewardedPopupContentSprite final : public RewardedPopupContentBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: icon, counter, height
  float GetHeight() const override { return _height; }

 protected:
  void ConfigureUi(const platform::RewardedItem& item) override;

 private:
  base::Ref<engine::Image> _icon;
  base::Ref<LocalizedText> _counterText;
  float _height = 189;
};

class RewardedPopupContentText : public RewardedPopupContentBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: text, offsetTop, offsetBottom
  float GetHeight() const override { return _text->PreferredHeight() + _offsetTop + _offsetBottom; }

 protected:
  void ConfigureUi(const platform::RewardedItem& item) override;
  base::Ref<LocalizedText> _text;

 private:
  float _offsetTop = 8;
  float _offsetBottom = 24;
};

// Tells players who have lost a level how many mistakes they made.
class RewardedPopupDynamicMistakesDescription final : public RewardedPopupContentText {
 protected:
  void ConfigureUi(const platform::RewardedItem& item) override;
};

}  // namespace ui
