#include "features/seasons/screens/popups/finish_pictures.h"

#include "features/seasons/rules/live_ops_event.h"
#include "features/seasons/screens/live_ops_localization.h"

namespace seasons {

void LiveOpsFinishLayoutEventIcon::Describe(engine::Fields& fields) {
  fields("back", _gradientBack);
  fields("front", _gradientFront);
  fields("setsBundleColors", _needSetBundleColors);
}

void LiveOpsFinishLayoutEventIcon::Show(const LiveOpsEvent& event) {
  const std::optional<LiveOpsBundleData>& bundle = event.Assets().BundleData;
  if (!_needSetBundleColors || !bundle) return;
  _gradientBack->SetColour(bundle->EventTopColor);
  _gradientFront->SetColour(bundle->EventBottomColor);
}

void LiveOpsFinishLayoutMedals::Describe(engine::Fields& fields) {
  fields("bronze", _bronze);
  fields("silver", _silver);
  fields("gold", _gold);
  fields("setsAward", _needSetAward);
}

void LiveOpsFinishLayoutMedals::Show(const LiveOpsEvent& event) {
  constexpr std::size_t MaxMedals = 3;
  const std::vector<std::uint32_t> ids = event.Awards().GetAwards();
  const bool isCountSupported = !ids.empty() && ids.size() <= MaxMedals;
  if (!_needSetAward || !isCountSupported) return;
  const bool hasSides = ids.size() > 1;
  const bool hasMiddle = ids.size() != 2;
  _bronze->node().SetActive(hasSides);
  _silver->node().SetActive(hasSides);
  _gold->node().SetActive(hasMiddle);
  if (hasMiddle) _gold->Show(ids.back());
  if (!hasSides) return;
  const bool isSwapped = LiveOpsLocalization::IsArabic();
  const std::uint32_t leftId = isSwapped ? ids[1] : ids[0];
  const std::uint32_t rightId = isSwapped ? ids[0] : ids[1];
  _bronze->Show(leftId);
  _silver->Show(rightId);
}

}  // namespace seasons
