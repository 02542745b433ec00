/*
 * Keeps the node's Countdown in step with the event: each state change or server time update runs
 * Configure() again, which either restarts or stops it.
 */
#include "features/team_race/screens/race_timer.h"

#include "features/team_race/race_event.h"
#include "ui/texts/countdown_text.h"

namespace team_race {

void TeamRaceUiTimer::StartTimer(TeamRaceEvent& event) {
  // Without this, a second StartTimer() would leave the old listeners running beside the new ones.
  _subscriptions.Clear();
  _subscriptions.Listen(event.EventStateChanged, [this, &event] { Configure(event); });
  _subscriptions.Listen(event.Backend().ServerTimeUpdated, [this, &event] { Configure(event); });
  Configure(event);
}

void TeamRaceUiTimer::StopTimer() {
  _subscriptions.Clear();
  node().Get<ui::Countdown>()->Stop();
}

void TeamRaceUiTimer::Configure(TeamRaceEvent& event) {
  auto& countdown = *node().Get<ui::Countdown>();
  constexpr bool alsoHide = true;
  // Either sign of the end is enough, since the server's clock can pass FinishDate() before the
  // event counts as finished.
  if (event.IsFinished() || event.ServerDate() > event.FinishDate()) return countdown.Stop(alsoHide);
  countdown.SetUnits("um_tr_timer_", event.Assets().TextKeySuffix());
  countdown.Start([&event] { return event.UiTimeSpan(); }, [this] { node().SetActive(false); });
}

}  // namespace team_race
