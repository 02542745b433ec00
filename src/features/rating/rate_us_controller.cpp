#include "features/rating/rate_us_controller.h"

namespace rating {

using Analytics = RateUsAnalytics;

namespace {
Analytics::Type TypeOf(const RateUsConfig& config) {
  return config.CustomUiForAndroid ? Analytics::Type::custom : Analytics::Type::standart;
}
}  // namespace

bool RateUsController::ShowRateDialog(Placement placement) {
  RateUsLogicController& logic = _services.Logic;
  const auto [config, isDue] = logic.NeedShowRateUs();
  if (!logic.LastFailedReasons().empty())
    Analytics::SendFailed(logic.SuccessCounter(), logic.LastFailedReasons(), TypeOf(config), placement);
  if (!isDue || !Show(config, placement, Analytics::Reason::planned)) return false;
  logic.RegisterEvent(RateEventType::ShowingRateUs);
  return true;
}

bool RateUsController::ShowRateDialogForced(Placement placement) {
  const RateUsConfig config = _services.Logic.GetConfigFromNative();
  return config.IsEnabled && !_services.Logic.AlreadyRated() &&
         Show(config, placement, Analytics::Reason::extended);
}

// Shows the prompt, and reports it to analytics with a reason. The reason is `ownWindowReason` for our own
// window, and always `extended` for the system's dialog.
bool RateUsController::Show(const RateUsConfig& config, Placement placement,
                            Analytics::Reason ownWindowReason) {
  const int wins = _services.Logic.SuccessCounter();
  if (config.CustomUiForAndroid) {
    OpenOwnWindow(config, placement);
  } else if (!_services.Native.ShowRateDialog(0)) {
    const bool isIos = dynamic_cast<const NativeRateUsProviderIos*>(&_services.Native) != nullptr;
    using enum Analytics::RateFailedReason;
    Analytics::SendFailed(wins, {isIos ? no_internet : other}, TypeOf(config), placement);
    return false;
  }
  Analytics::SendDisplay(wins, TypeOf(config), placement,
                         config.CustomUiForAndroid ? ownWindowReason : Analytics::Reason::extended);
  return true;
}

void RateUsController::OpenOwnWindow(const RateUsConfig& config, Placement placement) {
  _services.Localization.SelectLocalizationController();
  _services.Ui.OpenPopup({.OnYes = [this](Placement where) { Answer(Analytics::PopupAction::yes, where); },
                          .OnNo = [this](Placement where) { Answer(Analytics::PopupAction::no, where); },
                          .Placement = placement,
                          .LocalizationFacade = &_services.Localization,
                          .SortingOrder = config.CustomSortingOrder});
}

void RateUsController::Answer(Analytics::PopupAction action, Placement placement) {
  if (action == Analytics::PopupAction::yes) {
    _services.Native.OpenAppInPlayStore();
    _services.Logic.SetAlreadyRated(true);
  }
  Analytics::SendAction(_services.Logic.SuccessCounter(), action, placement);
  _services.Ui.ClosePopup();
}

bool RateUsWinScreenPopup::TryShow() {
  using Placement = Analytics::Placement;
  if (GameType == base::GameType::DailyChallenge) return _rating.ShowRateDialog(Placement::dc);
  return _rating.ShowRateDialog(GameType == base::GameType::LiveOps ? Placement::liveops : Placement::core);
}

}  // namespace rating
