#include "features/events/chains/chain_banner.h"

#include "engine/scene/node.h"
#include "features/events/screens/event_bound.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/window.h"

namespace events {

void ChainBanner::Describe(engine::Fields& fields) {
  fields.Optional("button", _button);
  fields("timer", _timer);
  fields("units", _timeUnitsPrefix);
  fields("bannerType", _bannerType);
  fields.Optional("label", _label);
  fields("keyWhenWon", _keyWhenWon);
  fields("fadesWhenLate", _fadesWhenLate);
}

void ChainBanner::OnConfigure() {
  if (!_button) _button = node().Get<ui::VardButton>();
  Listen(Event().StateChanged, [this](ChainState state) {
    constexpr bool alsoHide = true;
    if (state == ChainState::Finished) _timer->Stop(alsoHide);
  });
}

void ChainBanner::Show(Action onDone) {
  ChainEvent& event = Event();
  const bool isFirstShow = !event.IsBannerShown();
  event.SetBannerShown(_bannerType);
  constexpr bool alsoHide = true;
  if (event.State() == ChainState::Active || event.State() == ChainState::Completed)
    StartTimer(*_timer, event, _timeUnitsPrefix);
  else
    _timer->Stop(alsoHide);
  if (_label && event.State() == ChainState::Completed) _label->SetKey(_keyWhenWon);
  Holder()->DoAnimationShow(isFirstShow, std::move(onDone));
}

void ChainBanner::Hide(Action onDone) {
  _timer->Stop();
  const bool isLate = Event().IsAutoFinishedByTime();
  if (isLate && !_fadesWhenLate) return ui::Run(onDone);
  EventBanner::Hide(std::move(onDone));
}

void ChainBanner::OnSubscribe() {
  _clickSubscription.Listen(_button->Clicked, [&event = Event()] {
    if (event.IsRetired()) return;
    event.Onboarding().BannerClick();
    event.OnBannerClick();
  });
}

}  // namespace events
