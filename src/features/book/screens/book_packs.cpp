#include "features/book/screens/book_packs.h"

#include "base/text.h"
#include "features/events/chains/chain_event.h"

namespace book {

using events::EventPackageType;
using events::ExceptionReason;

template <class Data, class FindErrorsFunction>
const Data* BookPacks::ReadRecord(EventPackageType type, std::string_view fileName,
                                  std::optional<Data>& cachedData, FindErrorsFunction findErrors) {
  if (cachedData) return &*cachedData;
  if (!_event.Packages().IsPackageDownloaded(type)) {
    _event.ReportException(base::Format("package_{0}", base::NameOf(type)), ExceptionReason::no_data,
                           Data::RecordName,
                           base::Format("event_id:{0} - package is null", _event.EventId()));
    return nullptr;
  }
  ui::Pack* pack = _event.Packages().Load(type);
  if (!pack) return nullptr;
  std::optional<Data> data = pack->Record<Data>(fileName);
  const std::string errors = data ? findErrors(*data, *pack) : "";
  if (data && errors.empty()) return &cachedData.emplace(*std::move(data));
  _event.Packages().Reject(type, Data::RecordName, errors);
  return nullptr;
}

const EventsBookStoryBannerData* BookPacks::GetBanner() {
  return ReadRecord(
      EventPackageType::Banner, "EventsBookStoryBanner", _banner,
      [](const EventsBookStoryBannerData& data, ui::Pack& pack) { return data.FindErrors(pack); });
}

const EventsBookStoryData* BookPacks::GetResources() {
  const auto readRewardsAndFindErrors = [this](EventsBookStoryData& data, ui::Pack& pack) {
    data.RewardsPages = pack.Record<EventsBookStoryRewardsSliderPages>(data.RewardsPagesPath);
    return data.FindErrors(pack, _event.Framework().Game().Engine);
  };
  return ReadRecord(EventPackageType::Resources, "EventsBookStoryData", _resources, readRewardsAndFindErrors);
}

bool BookPacks::TrySetResourcesLocalization() {
  if (!_event.Packages().Load(EventPackageType::Resources)) return false;
  if (_event.Assets().AddTexts(EventPackageType::Resources)) return true;
  _event.Packages().Reject(EventPackageType::Resources, "LocalizationTextFiles");
  return false;
}

bool BookPacks::TrySetResourcesThemes() {
  ui::Pack* pack = _event.Packages().Load(EventPackageType::Resources);
  if (!pack) return false;
  if (pack->Colours()) return true;
  _event.Packages().Reject(EventPackageType::Resources, "CommonEventThemesProviderSimpleScriptableStrings");
  return false;
}

bool BookPacks::IsValidLocalization(int chaptersCount) const {
  const auto* package = GetPackage(_event.StoredPackages().Current, EventPackageType::Resources);
  const std::string source = base::Format("package_Resources_{0}", package ? package->PackageId : 0);
  bool isComplete = true;
  for (int chapter = 1; chapter <= chaptersCount; ++chapter) {
    const std::string key = base::Format(StoryTextKey, chapter);
    if (!_event.Assets().RawText(key).empty()) continue;
    isComplete = false;
    _event.ReportException(
        source, ExceptionReason::invalid_value, EventsBookStoryData::RecordName,
        base::Format("event_id:{0}. error: no_localization_key {1}", _event.EventId(), key));
  }
  return isComplete;
}

}  // namespace book
