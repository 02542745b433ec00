// The two views of the rank widget: one shows the experience points, and the other the rank with a progress
// bar. After a win, a text such as "+10" flies in, and the numbers count up.
#pragma once

#include "features/ranks/rules/user_progress_widget_data.h"
#include "features/ranks/screens/rank_animators.h"
#include "features/ranks/screens/user_progress_widget_new_xp_counter.h"
#include "features/ranks/screens/widget_progress_bar.h"

namespace ranks {

class UserProgressWidgetBaseView : public engine::Component {
 public:
  // Fields: counter (optional; only for views with an animation), experience
  void Describe(engine::Fields& fields) override;
  void OnDestroy() override { Dispose(); }

  void Init(UserProgressWidgetData data, bool withAnimation);
  void Animate();
  void Dispose();

 protected:
  virtual void OnInit(const UserProgressData& progressData) = 0;
  virtual void OnAnimate() = 0;  // called when the flying text has arrived
  virtual void OnDispose() = 0;
  const UserProgressWidgetData& Data() const { return _data; }
  void ShowExperience(const std::string& text) { _experienceText->SetText(text); }

 private:
  UserProgressWidgetData _data;
  base::Ref<engine::Text> _experienceText;
  base::Ref<UserProgressWidgetNewXpCounter> _newXpCounter;
  bool _withAnimation = false;
};

class UserProgressWidgetExperienceView final : public UserProgressWidgetBaseView {
 public:
  // Fields: badge, textContainer, maxScale; plus those of the base class
  void Describe(engine::Fields& fields) override;

 private:
  void OnInit(const UserProgressData& progressData) override { ShowXp(progressData.Experience); }
  void OnAnimate() override;
  void OnDispose() override;
  void ShowXp(int xp) { ShowExperience(std::to_string(xp)); }

  base::Ref<WidgetRankBlickAnimator> _rankAnimator;
  base::Ref<engine::Node> _textContainer;
  float _maxScale = 1;
  engine::Sequence _sequence;
};

class UserProgressWidgetRankView final : public UserProgressWidgetBaseView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: badge, bar; plus those of the base class

 private:
  void OnInit(const UserProgressData& progressData) override;
  void OnAnimate() override;
  void OnDispose() override;
  engine::Routine Play(std::vector<AnimationSequenceItem> steps);
  void ShowXp(int xp, int maxXp);

  base::Ref<WidgetRankAnimatorWithText> _rankAnimator;
  base::Ref<WidgetProgressBar> _progressBar;
  engine::RoutineHandle _routine;
};

}  // namespace ranks
