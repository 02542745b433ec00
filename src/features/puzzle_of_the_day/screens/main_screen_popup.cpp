/*
 * Decides when the result of the last win is due, and opens it once. TryShow() needs a successful
 * connection check first. If there is none yet, it starts one and returns false, and the answer
 * reaches OnConnectionResponse(), which asks for the popup again. The time of the win serves as
 * the mark for "already shown", and it is only saved after the popup has really opened.
 */
#include "features/puzzle_of_the_day/screens/main_screen_popup.h"

#include "base/text.h"
#include "features/puzzle_of_the_day/screens/popup_controller.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {

SudokuOfTheDayMainScreenPopup::SudokuOfTheDayMainScreenPopup(ui::WindowsManager& windows,
                                                             const Services& services)
    : _windows(windows), _services(services) {
  AddPopupCloseListener<SudokuOfTheDayPopupController>(windows);
  _scope.Listen(services.Connection.OnConnectionResponse,
                [this](bool isOnline) { OnConnectionResponse(isOnline); });
  // The widget sends this state when it finds that today's puzzle hasn't been won yet. This is
  // only a request; TryShow() still checks all conditions.
  _scope.Listen(services.Signals.SudokuOfTheDayWidgetUpdated, [this](base::SudokuOfTheDayWidgetState state) {
    if (state == base::SudokuOfTheDayWidgetState::NotPassed) ShowPopupRequest.Invoke();
  });
}

bool SudokuOfTheDayMainScreenPopup::ShouldShowPopup() const {
  const auto& savedData = _services.Serialization.Data();
  const auto& passedLevel = savedData.PassedLevel;
  // A global place of 0 means that there is no result to show.
  const bool hasResult = passedLevel.GlobalPlace != 0;
  if (!hasResult) return false;
  // Compares for equality, so the saved time must be exactly the timestamp of the day. A win with
  // today's timestamp has to wait until TodayTimestamp() moves on.
  const bool wasWonToday =
      passedLevel.Timestamp == static_cast<std::uint64_t>(_services.Model.TodayTimestamp());
  const bool wasResultShown = passedLevel.Timestamp == savedData.FinishPopupLastShowTimestamp;
  return !wasWonToday && !wasResultShown;
}

bool SudokuOfTheDayMainScreenPopup::TryShow() {
  if (_hasInternet) return ShouldShowPopup() && OpenResultPopup();
  const bool hasResult = _services.Serialization.Data().PassedLevel.GlobalPlace != 0;
  // Connect only if there is a result that might be shown. No callback is needed, because the
  // constructor already listens to all responses.
  if (hasResult) {
    constexpr bool forcesPing = true;
    const SudokuOfTheDayConnectionController::Callback noCallback;
    _services.Connection.TryConnect(noCallback, forcesPing);
  }
  return false;
}

bool SudokuOfTheDayMainScreenPopup::OpenResultPopup() {
  auto& savedData = _services.Serialization.Data();
  const auto& lastWin = savedData.PassedLevel;
  const auto& previousWin = savedData.PrevLevel;
  const std::string& country = _services.Model.CountryCode;
  // Places in two countries can't be compared. If the player was 12th in one country and is now
  // 5th in another, the popup gets 0 as the last local place. Case doesn't matter, so "de" equals
  // "DE".
  const bool isSameCountry = base::ToLower(country) == base::ToLower(previousWin.CountryCode);
  const SudokuOfTheDayPopupConfig config{.CountryCode = country,
                                         .Global = lastWin.GlobalPlace,
                                         .LastGlobal = previousWin.GlobalPlace,
                                         .Local = lastWin.LocalPlace,
                                         .LastLocal = isSameCountry ? previousWin.LocalPlace : 0,
                                         .Rating = lastWin.Rating,
                                         .TimeStamp = lastWin.Timestamp};
  if (!_windows) return false;
  constexpr bool isPopup = true;
  const bool isOpened = _windows->Open<SudokuOfTheDayPopupController>(config, isPopup) != nullptr;
  // Leave the mark unchanged if the window didn't open, so that a later attempt can still show
  // this result.
  if (!isOpened) return false;
  savedData.FinishPopupLastShowTimestamp = config.TimeStamp;
  _services.Serialization.SaveData();
  return true;
}

void SudokuOfTheDayMainScreenPopup::OnConnectionResponse(bool hasInternet) {
  // Store the result before the request, because TryShow() reads it.
  _hasInternet = hasInternet;
  if (hasInternet && ShouldShowPopup()) ShowPopupRequest.Invoke();
}

}  // namespace puzzle_of_the_day
