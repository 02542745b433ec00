// The pages of the reward popup, one kind for each kind of reward.
#pragma once

#include "features/seasons/screens/widgets/award_view.h"
#include "features/seasons/wire/progress.h"
#include "ui/texts/localized_text.h"

namespace seasons {

class LiveOpsSliderPageRewardBase : public engine::Component {
 public:
  virtual void Show(const LiveOpsRewardItem_v3& reward) = 0;
};

// So many of something, on a pill that is as wide as the number needs.
class LiveOpsSliderPageRewardCounted final : public LiveOpsSliderPageRewardBase {
 public:
  void Describe(engine::Fields& fields) override;  // counter, text, useCounter, withPlus, minWidth, offsets
  void Show(const LiveOpsRewardItem_v3& reward) override;

 private:
  base::Ref<engine::Node> _counter;
  base::Ref<engine::Text> _counterText;
  bool _useCounter = false;
  bool _isCounterWithPlus = false;
  float _minWidth = 38;
  float _offsets = 16;
};

class LiveOpsSliderPageRewardMedal final : public LiveOpsSliderPageRewardBase {
 public:
  void Describe(engine::Fields& fields) override { fields("award", _award); }
  void Show(const LiveOpsRewardItem_v3& reward) override { _award->Show(reward.Id); }

 private:
  base::Ref<LiveOpsAwardView> _award;
};

// The reward's value says which postcard.
class LiveOpsSliderPageRewardPostcard final : public LiveOpsSliderPageRewardBase {
 public:
  void Describe(engine::Fields& fields) override;  // picture, description, descriptionKey (with {0})
  void Show(const LiveOpsRewardItem_v3& reward) override;

 private:
  base::Ref<engine::Image> _picture;
  base::Ref<ui::LocalizedText> _description;
  std::string _descriptionKey;
};

}  // namespace seasons
