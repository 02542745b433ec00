// The DailyChallengeCalendarWindow functions that show the months, move between them and start levels.
#include <algorithm>

#include "features/daily/daily_challenge_controller.h"
#include "features/daily/screens/calendar/calendar_window.h"

namespace daily {

DailyChallengeCalendarWindow::Month* DailyChallengeCalendarWindow::MonthAt(int index) const {
  const engine::Node* page = _parts.list->RowAt(index);
  return page ? page->Get<Month>() : nullptr;
}

DailyChallengeCalendarWindow::Month* DailyChallengeCalendarWindow::GetCurrentMonth() const {
  return MonthAt(_page);
}

// Loads only the picture of the visible month's cup. The other cups are loaded when the player moves to their
// months.
void DailyChallengeCalendarWindow::SetDataToScroll() {
  const DailyChallengeCalendarDataController& calendar = _context->Calendar;
  _page = calendar.OpeningMonthIndex;
  _parts.list->Show(
      {.Count = calendar.CountMonths(),
       .Fill =
           [this, pages = calendar.GetMonthsData()](engine::Node& page, int index) {
             page.Get<Month>()->SetData(pages.at(static_cast<std::size_t>(index)));
             page.Get<Month>()->SetCupImageRequired(index == _page);
           },
       .OnRowCreated = [this](engine::Node& page) { SubscribeToMonth(*page.Get<Month>()); },
       .OnRowReleased = [](engine::Node& page, int) { page.Get<Month>()->SetCupImageRequired(false); }});
  _parts.pager->GoToPage(_page, /*atOnce*/ true);
  ShowBackdrop(/*isAnimated*/ false);
  DailyChallengeAnalytics::DailyChallengeMonthShow(calendar.GetMonthByIndex(_page)->Month,
                                                   CalendarMoving::show_calendar);
}

void DailyChallengeCalendarWindow::SubscribeToMonth(Month& month) {
  const auto isInView = [this, &month] {
    return month.Data().DateKey == _context->Calendar.GetMonthByIndex(_page)->DateKey;
  };
  Listen(month.CupImage().ToastRequest, [=, this](DailyChallengeToastType type) {
    if (isInView()) _parts.toast->Request(type);
  });
  Listen(month.CupImage().CupImageStateChanged, [=, this](bool isShown) {
    if (isInView()) _parts.backdrop->ShowFlares(isShown);
  });
}

void DailyChallengeCalendarWindow::ShowBackdrop(bool isAnimated) {
  const DailyChallengeCalendarDataController& calendar = _context->Calendar;
  _parts.backdrop->ShowMonth(_page == 0, _page == calendar.CountMonths() - 1,
                             calendar.GetMonthByIndex(_page)->IsCompletedMonth, isAnimated);
}

// --- moving between months

void DailyChallengeCalendarWindow::MoveTo(int index, CalendarMoving by) {
  if (_parts.pager->IsMoving()) return;
  _moveReason = by;
  _parts.pager->GoToPage(index);
  _moveReason.reset();
}

void DailyChallengeCalendarWindow::OnMoveStarted(int index) {
  _parts.loading->Hide();
  _moveLock = _context->Controller.DisableAutorotation();
  if (std::exchange(_page, index) == index) return;
  _context->Sounds.Click();
  DailyChallengeAnalytics::DailyChallengeMonthShow(_context->Calendar.GetMonthByIndex(index)->Month,
                                                   _moveReason.value_or(CalendarMoving::swipe));
  ShowBackdrop(/*isAnimated*/ true);
  if (Month* month = MonthAt(index)) month->SetCupImageRequired(true);
}

void DailyChallengeCalendarWindow::OnMoveCompleted(int index) {
  _moveLock = {};
  _context->Calendar.OpeningMonthIndex = index;
  _context->Cups.CacheHResCupForMonth(_context->Calendar.GetMonthByIndex(index)->DateKey);
}

// --- starting a level

void DailyChallengeCalendarWindow::OnPlayButtonClick() {
  const Month* month = GetCurrentMonth();
  if (_parts.pager->IsMoving() || !month) return;
  _context->Sounds.Click();
  if (_context->StateOfMonth(month->Data().DateKey) == LoadingState::loading) {
    _parts.loading->Show(/*withPopover*/ !_parts.toast->IsShown());
    return _context->Resources.DownloadContent();
  }
  _parts.playContent->OnClick();
  _context->Controller.RequestLevelStart(month->SelectedDay().Data().Date, PlayClickSource::calendar);
}

void DailyChallengeCalendarWindow::SubscribeToDownloads() {
  DailyChallengeResourceManager& resources = _context->Resources;
  // Returns the key of the month for whose package the Play button is waiting, or an empty string.
  const auto awaitedKey = [this] {
    return _parts.loading->IsShown() && GetCurrentMonth() ? GetCurrentMonth()->Data().DateKey : std::string();
  };
  _input.Listen(resources.OnVdrDownloaded(), [=, this](const std::string& key) {
    if (key != awaitedKey()) return;
    _parts.loading->Hide();
    OnPlayButtonClick();
  });
  _input.Listen(resources.OnDownloadError, [=, this](const auto& popup, const core::IFallbackData* failure) {
    if (!awaitedKey().empty() && ConcernsMonth(failure, awaitedKey())) GiveUpLoading(popup, failure);
  });
  _input.Listen(resources.OnContentUpdated, [=, this, &resources] {
    const PackageFallbackData noPackage;
    if (!awaitedKey().empty() && !resources.ContentExists(awaitedKey()))
      GiveUpLoading(resources.DefineErrorPopupData(), &noPackage);
  });
}

void DailyChallengeCalendarWindow::GiveUpLoading(const DailyChallengeVardPopupData& popup,
                                                 const core::IFallbackData* failure) {
  _parts.loading->Hide();
  _context->Controller.ReportNoContent(GetCurrentMonth()->SelectedDay().Data().Date, popup, failure,
                                       &Manager());
}

}  // namespace daily
