#include "features/daily/packages/failures.h"

#include "core/json/json_value.h"

namespace daily {

namespace {

DailyChallengeVardPopupData FailurePopup(const std::string& keys, std::string screenId, PopupReason reason) {
  return {{.TitleKey = keys + "_title",
           .TextKey = keys + "_text",
           .ScreenId = std::move(screenId),
           .Button1Data = {"dc_tutorial_ok", {}}},
          reason};
}

}  // namespace

std::string PackageFallbackData::ToString() const {
  const core::Json inner = InternalFallBackData ? core::Json(InternalFallBackData->ToString()) : core::Json();
  return core::Json(core::Json::Object{{"InternalFallBackData", inner}, {"Id", Id}, {"Code", Code()}})
      .ToText();
}

bool ConcernsMonth(const core::IFallbackData* failure, std::string_view monthKey) {
  const auto* package = dynamic_cast<const PackageFallbackData*>(failure);
  return !package || package->Id == monthKey;
}

DailyChallengeVardPopupData DailyChallengeVardPopupDataProvider::GetTimeErrorPopupData() {
  return FailurePopup("um_date_and_time_popup", "dc_wrong_time", PopupReason::incorrect_date);
}

DailyChallengeVardPopupData DailyChallengeVardPopupDataProvider::GetNoInternetPopupData() {
  return FailurePopup("dc_no_internet_popup", "dc_no_internet", PopupReason::no_internet);
}

DailyChallengeVardPopupData DailyChallengeVardPopupDataProvider::GetSmthWrongPopupData() {
  auto popup = FailurePopup("dc_smth_wrong_popup", "dc_download_error", PopupReason::no_content);
  popup.Button2Data = {"um_smth_wrong_popup_button", {}};
  return popup;
}

}  // namespace daily
