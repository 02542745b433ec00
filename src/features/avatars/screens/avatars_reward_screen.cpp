#include "features/avatars/screens/avatars_reward_screen.h"

#include "base/terms/window_ids.h"
#include "engine/motion/animate.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/host.h"

namespace avatars {

namespace {
constexpr float RewardScreenShowAvatarDuration = 0.4f;
constexpr float RewardScreenShowTitleDelay = 0.1f;
constexpr float RewardScreenShowTitleDuration = 0.3f;
constexpr float RewardScreenShowButtonsDelay = 0.3f;  // seconds after the avatar has fully appeared
constexpr float RewardScreenShowButtonsDuration = 0.3f;
constexpr float RewardScreenShowLaterButtonsDelay = 0.1f;
constexpr float RewardScreenShowButtonsDistance = 16;

AvatarsRewardScreenGradientColors GetThemeGradient() {
  const auto getColour = [](const std::string& stop) {
    return ui::ThemeManager::GetColorStatic("um_avatars_reward_screen_bg_gradient_" + stop)
        .value_or(base::Colour{});
  };
  return {getColour("top"), getColour("middle"), getColour("bottom")};
}
}  // namespace

void AvatarsRewardScreenVc::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("picture", _spriteContainer);
  fields("gradient", _gradient);
  fields("gradientCenter", _gradientCenter);
  fields("apply", _applyButton);
  fields("later", _laterButton);
  fields("avatar", _avatar);
  fields("rays", _rays);
  fields("title", _title);
  fields("description", _description);
  fields("applyGroup", _applyGroup);
  fields("laterGroup", _laterGroup);
}

std::string AvatarsRewardScreenVc::ScreenId() const {
  return std::string(base::WindowsId::AvatarsRewardScreen);
}

void AvatarsRewardScreenVc::OnInit() {
  Listen(_spriteContainer->StateChanged, [this](ui::PictureHolder::State state) {
    _spriteContainer->SetBackground(state == ui::PictureHolder::State::Shown);
  });
}

// --- showing and hiding

void AvatarsRewardScreenVc::ShowLogic(ui::Action onComplete) {
  AvatarsAnalytics::Screen(AvatarsAnalytics::RewardScreen, _data.Placement);
  SetGradient();
  _spriteContainer->RequestAvatar(&_data.Model);
  _avatar->node().SetScale(0);
  for (const auto& group : {_avatar, _rays, _title, _description, _applyGroup, _laterGroup})
    group->SetAlpha(0);
  AbstractWindowViewController::ShowLogic(std::move(onComplete));
}

void AvatarsRewardScreenVc::SetGradient() {
  const auto [top, center, bottom] = _data.GradientColors.value_or(GetThemeGradient());
  _gradient->SetPoints({{0, bottom}, {1 - _gradientCenter, center}, {1, top}});
}

void AvatarsRewardScreenVc::PlayEntrance() {
  using engine::FadeTo;
  constexpr engine::Ease Spring = engine::Ease::OutBack;
  constexpr float ButtonsStartTime = RewardScreenShowAvatarDuration + RewardScreenShowButtonsDelay;
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  _sequence.Append(FadeTo(*_avatar, 1, RewardScreenShowAvatarDuration).SetEase(Spring))
      .Join(engine::ScaleTo(_avatar->node(), 1, RewardScreenShowAvatarDuration).SetEase(Spring))
      .Join(FadeTo(*_rays, 1, RewardScreenShowAvatarDuration).SetEase(Spring))
      .Insert(RewardScreenShowTitleDelay, FadeTo(*_title, 1, RewardScreenShowTitleDuration))
      .Insert(ButtonsStartTime, FadeTo(*_description, 1, RewardScreenShowButtonsDuration));
  AddButtonEntrance(*_applyGroup, ButtonsStartTime);
  AddButtonEntrance(*_laterGroup, ButtonsStartTime + RewardScreenShowLaterButtonsDelay);
}

void AvatarsRewardScreenVc::AddButtonEntrance(engine::OpacityGroup& button, float startTime) {
  constexpr float Seconds = RewardScreenShowButtonsDuration;
  // Ignore taps until the button is visible. The win screen had a button in the same place, so a double tap
  // there could select the avatar by accident.
  button.SetAcceptsTouches(false);
  button.node().SetY(-RewardScreenShowButtonsDistance);
  _sequence.Insert(startTime, engine::FadeTo(button, 1, Seconds))
      .Insert(startTime, engine::MoveYTo(button.node(), 0, Seconds))
      .InsertCallback(startTime + Seconds, [&button] { button.SetAcceptsTouches(true); });
}

void AvatarsRewardScreenVc::HideLogic(ui::Action onComplete) {
  _sequence.Complete();
  _spriteContainer->Clear();
  AbstractWindowViewController::HideLogic(std::move(onComplete));
}

// --- input

void AvatarsRewardScreenVc::OnSubscribe() {
  _inputSubscriptions.Listen(_applyButton->Clicked, [this] {
    Avatars().SetUserAvatar(_data.Model.Id, AvatarType::Basic);
    ReportAndGoBack("apply");
  });
  _inputSubscriptions.Listen(_laterButton->Clicked, [this] { ReportAndGoBack("later"); });
  PlayEntrance();
}

void AvatarsRewardScreenVc::ReportAndGoBack(std::string_view action) {
  Avatars().PlayClick();
  AvatarsAnalytics::Action(AvatarsAnalytics::RewardScreen, action);
  GoBack();
}

void AvatarsRewardScreenVc::GoBack() const {
  IAvatarsAdapter& adapter = Avatars().Setup().AvatarsAdapter;
  if (_data.FromMainScreen)
    adapter.ReturnToMainScreen();
  else
    adapter.ReturnToWinScreen();
}

}  // namespace avatars
