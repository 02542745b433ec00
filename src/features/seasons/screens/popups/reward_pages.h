// The pages of the reward popup. Each class shows one kind of reward.
#pragma once

#include "features/seasons/screens/widgets/award_view.h"
#include "features/seasons/wire/progress.h"
#include "ui/texts/localized_text.h"

namespace seasons {

class LiveOpsSliderPageRewardBase : public engine::Component {
 public:
  virtual void Show(const LiveOpsRewardItem_v3& reward) = 0;
};

// Shows a reward with an amount, such as "+3". The background widens to fit the number.
class LiveOpsSliderPageRewardCounted final : public LiveOpsSliderPageRewardBase {
 public:
  // Fields: counter, text, useCounter, withPlus, minWidth, offsets
  void Describe(engine::Fields& fields) override;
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

// Shows a postcard as a reward. The reward's `Data` is the number of the postcard's picture.
class LiveOpsSliderPageRewardPostcard final : public LiveOpsSliderPageRewardBase {
 public:
  // Fields:
  //
  //   picture, description
  //   descriptionKey: the text key, such as "liveops_postcard_{0}"; {0} stands for the number of the picture
  void Describe(engine::Fields& fields) override;
  void Show(const LiveOpsRewardItem_v3& reward) override;

 private:
  base::Ref<engine::Image> _picture;
  base::Ref<ui::LocalizedText> _description;
  std::string _descriptionKey;
};

}  // namespace seasons
