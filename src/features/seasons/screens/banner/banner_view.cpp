/*
 * Shows the state of one event on its banner: the button accepts taps only while the event is
 * running, and the countdown runs to the finish date. The timer's handler is looked up when the
 * time is up, so ShowBanner() may be called before or after Subscribe().
 */
#include "features/seasons/screens/banner/banner_view.h"

#include "features/seasons/rules/live_ops_event.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/screens/flag_names.h"

namespace seasons {

void LiveOpsBannerView::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("timer", _timer);
  fields.Optional("play", _play);
  fields.Optional("done", _done);
}

void LiveOpsBannerView::Subscribe(ui::Action onBannerClick, ui::Action onTimerFinished) {
  _onClick = _button->Clicked.Subscribe(base::CatchExceptions(std::move(onBannerClick)));
  _onTimerFinished = std::move(onTimerFinished);
}

void LiveOpsBannerView::Unsubscribe() {
  _onClick.Dispose();
  _onTimerFinished = nullptr;
}

void LiveOpsBannerView::ShowBanner(const LiveOpsEvent& event) {
  const bool isWon = event.State() == LiveOpsEventState::Won;
  const bool isRunning = event.State() == LiveOpsEventState::Started;
  node().SetActive(true);
  _button->SetInteractable(isRunning);
  if (_play) _play->SetActive(!isWon);
  if (_done) _done->SetActive(isWon);
  if (!isRunning) return _timer->Stop(AndHide);
  // The finish callback runs a copy of the handler, because the handler may lead to Unsubscribe(),
  // which clears the field.
  _timer->Start([finish = event.FinishDate()] { return finish - LiveOpsTimeManager::Now(); },
                [this] { ui::Run(ui::Action(_onTimerFinished)); });
}

}  // namespace seasons
