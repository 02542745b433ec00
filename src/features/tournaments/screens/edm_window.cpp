#include "features/tournaments/screens/edm_window.h"

#include "base/number_text.h"
#include "base/text.h"
#include "features/tournaments/awards_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

void TournamentsEdmWindow::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("input", _input);
  fields("claim", _claimButton);
  fields("close", _closeButton);
}

void TournamentsEdmWindow::OnSubscribe() {
  _clicks.Add(_claimButton, [this] { Start(SetAward()); });
  _clicks.Add(_closeButton, [this] { Manager().Back(); });
}

void TournamentsEdmWindow::OnUnsubscribe() {
  _clicks.Clear();
  StopRoutines();
}

// Grants the awards whose ids were typed in, as soon as all their pictures have been loaded or have failed to
// load. Text that isn't a number counts as id 0.
engine::Routine TournamentsEdmWindow::SetAward() {
  std::vector<awards::ClaimAwardModel> claims;
  for (const std::string& awardId : base::Split(_input->Text(), ' '))
    claims.push_back(GetClaimAwardModel(base::ParseNumber<std::uint32_t>(awardId).value_or(0)));

  std::size_t finishedRequests = 0;
  base::Scope pictureRequests;
  for (const awards::ClaimAwardModel& claim : claims) {
    const engine::PictureRequest requestPicture =
        _awards->SpriteRequest(claim.AwardId, awards::AwardResourceType::Thumbnail);
    pictureRequests.Own(requestPicture([&finishedRequests](engine::SharedPicture) { ++finishedRequests; }));
  }
  while (finishedRequests < claims.size()) co_await engine::NextFrame();
  constexpr bool savesAwards = true;
  _awards->ClaimAwards(claims, savesAwards);
}

}  // namespace tournaments
