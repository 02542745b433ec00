// The pictures in the popup that announces the end of an event: the event's icon, or the player's medals.
#pragma once

#include "features/seasons/screens/widgets/award_view.h"

namespace seasons {

class LiveOpsEvent;

class LiveOpsFinishLayoutBase : public engine::Component {
 public:
  virtual void Show(const LiveOpsEvent& event) = 0;
};

class LiveOpsFinishLayoutEventIcon final : public LiveOpsFinishLayoutBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: back, front, setsBundleColors
  void Show(const LiveOpsEvent& event) override;

 private:
  base::Ref<engine::Image> _gradientBack;
  base::Ref<engine::Image> _gradientFront;
  bool _needSetBundleColors = true;
};

// Shows up to three medals. The view that is called "gold" is in the middle and shows the best one. In
// Arabic, the views on the left and on the right swap their medals.
class LiveOpsFinishLayoutMedals final : public LiveOpsFinishLayoutBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: bronze, silver, gold, setsAward
  void Show(const LiveOpsEvent& event) override;

 private:
  base::Ref<LiveOpsAwardView> _bronze;
  base::Ref<LiveOpsAwardView> _silver;
  base::Ref<LiveOpsAwardView> _gold;
  bool _needSetAward = true;
};

}  // namespace seasons
