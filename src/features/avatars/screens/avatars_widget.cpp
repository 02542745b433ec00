#include "features/avatars/screens/avatars_widget.h"

#include "core/device/application_utils.h"
#include "engine/motion/animate.h"
#include "features/avatars/host.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/screens/avatars_localization_controller.h"

namespace avatars {

namespace {
constexpr float WidgetShowProgressDuration1 = 0.3f;
constexpr float WidgetShowProgressDuration2 = 0.15f;
constexpr float WidgetChangeAvatarDelay = 0.2f;
constexpr float WidgetHideAvatarDuration = 0.3f;
constexpr float WidgetShowAvatarDuration = 0.3f;
}  // namespace

void AvatarsWidget::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("content", _content);
  fields("title", _title);
  fields("rule", _rule);
  fields("progress", _progress);
  fields("bar", _progressBar);
  fields("picture", _spriteContainer);
  fields("avatar", _avatar);
  fields("button", _button);
}

void AvatarsWidget::Init() {
  Listen(_spriteContainer->StateChanged, [this](ui::PictureHolder::State state) { OnAvatarLoaded(state); });
  Avatars().PreloadBasicAvatars();
}

std::string AvatarsWidget::GetText(std::string_view key) const {
  return Avatars().LocalizationController().GetValueByKey(key);
}

AvatarBasicModel* AvatarsWidget::FindAvatarToShow() const {
  if (!Avatars().IsBasicEnabled()) return nullptr;
  return Avatars().DataController().GetCurrentBasicAvatarModel(AvatarProgress::ShownOnWidget);
}

// --- showing and hiding

void AvatarsWidget::Show() {
  if (_shownAvatar) return;
  AvatarBasicModel* avatar = FindAvatarToShow();
  _hasAnimation = avatar && avatar->HasNewProgressOnWidget();
  node().SetActive(avatar != nullptr);
  if (!avatar) return OnHide.Invoke();

  _shownAvatar = *avatar;  // the copy keeps the progress from which the animation starts
  avatar->UpdateLastWidgetProgress();
  if (_hasAnimation) Avatars().DataController().Save();
  FillCard(*_shownAvatar);
  OnShow.Invoke();
}

void AvatarsWidget::FillCard(const AvatarBasicModel& avatar) {
  const std::string ruleKey = "um_avatars_rule_" + std::to_string(avatar.RuleType());
  _rule->SetText(GetText(ruleKey));
  _avatar->SetAlpha(1);
  _avatar->node().SetScale(1);
  _isRetrying = false;
  _spriteContainer->RequestAvatar(&avatar);
  ShowProgress(avatar.GetProgress().CurrentOnWidget, avatar.GetProgress());
}

void AvatarsWidget::Hide() {
  if (!_shownAvatar) return;
  _shownAvatar.reset();
  _sequence.Kill();
  _spriteContainer->Clear();
  node().SetActive(false);
  OnHide.Invoke();
}

// --- progress bar

void AvatarsWidget::ShowProgress(std::uint32_t amount, AvatarBasicModelProgress progress) {
  _progressBar->SetProgress(progress.GetFraction(amount));
  _progress->SetText(Avatars().LocalizationController().GetProgressTextLocalized(amount, progress.Required));
}

// Animates the bar from its position at the time of this call to `amount`. The number calculated from the bar
// can be one too low, so the final text is set from `amount`.
engine::Tween AvatarsWidget::AnimateProgressTo(std::uint32_t amount, AvatarBasicModelProgress progress,
                                               float seconds) {
  constexpr float RoundingTolerance = 0.001f;
  const auto showFraction = [this, progress](float fraction) {
    const float shownAmount = static_cast<float>(progress.Required) * fraction + RoundingTolerance;
    ShowProgress(static_cast<std::uint32_t>(shownAmount), progress);
    _progressBar->SetProgress(fraction);
  };
  return engine::Animate(*this, _progressBar->Progress(), progress.GetFraction(amount), seconds, showFraction)
      .OnComplete([=, this] { ShowProgress(amount, progress); });
}

void AvatarsWidget::LaunchAnimation(ui::Action onComplete) {
  if (!_shownAvatar || !_hasAnimation) return ui::Run(onComplete);
  const AvatarBasicModelProgress progress = _shownAvatar->GetProgress();
  constexpr float growBarSeconds = WidgetShowProgressDuration1;
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  _sequence.Append(AnimateProgressTo(progress.Current, progress, growBarSeconds));
  AvatarBasicModel* next = FindAvatarToShow();
  if (_shownAvatar->IsUnlocked() && next) ShowNextAvatar(*next);
  _sequence.OnComplete(std::move(onComplete));
}

void AvatarsWidget::ShowNextAvatar(AvatarBasicModel& next) {
  const AvatarBasicModelProgress progress = next.GetProgress();
  constexpr float growNextBarSeconds = WidgetShowProgressDuration2;
  next.UpdateLastWidgetProgress();
  Avatars().DataController().Save();
  _sequence.AppendInterval(WidgetChangeAvatarDelay)
      .Append(engine::FadeTo(*_avatar, 0, WidgetHideAvatarDuration))
      .Join(engine::ScaleTo(_avatar->node(), 0, WidgetHideAvatarDuration))
      .AppendCallback([this, next] { _spriteContainer->RequestAvatar(&next); })
      .Append(engine::FadeTo(*_avatar, 1, WidgetShowAvatarDuration).SetEase(engine::Ease::OutBack))
      .Join(engine::ScaleTo(_avatar->node(), 1, WidgetShowAvatarDuration).SetEase(engine::Ease::OutBack))
      .Join(AnimateProgressTo(progress.Current, progress, growNextBarSeconds));
}

// --- missing pictures

void AvatarsWidget::OnAvatarLoaded(ui::PictureHolder::State state) {
  if (_isRetrying && state == ui::PictureHolder::State::Loading) return;
  const bool hasFailed = state == ui::PictureHolder::State::Failed;
  const char* titleKey = hasFailed ? "um_avatars_next_avatar_no_internet" : "um_avatars_next_avatar";
  _title->SetText(GetText(titleKey));
  const bool wasRetrying = _isRetrying;
  _isRetrying = false;
  if (wasRetrying && hasFailed) ShowOfflineToast();
}

void AvatarsWidget::ShowOfflineToast() const {
  Avatars().Setup().AvatarsAdapter.ShowToast(GetText("um_avatars_toast_no_internet_title"),
                                             GetText("um_avatars_toast_no_internet_description"));
}

void AvatarsWidget::Subscribe() {
  _clickSubscription = _button->Clicked.Subscribe(base::CatchExceptions([this] { OnOfflineClick(); }));
}

void AvatarsWidget::OnOfflineClick() {
  if (_spriteContainer->GetState() != ui::PictureHolder::State::Failed) return;
  if (!core::ApplicationUtils::IsInternetConnection()) return ShowOfflineToast();
  _isRetrying = true;
  _spriteContainer->Retry();
}

}  // namespace avatars
