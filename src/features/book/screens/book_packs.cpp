#include "features/book/screens/book_packs.h"

#include <algorithm>

#include "base/text.h"
#include "base/text_list.h"
#include "core/device/screen_utils.h"
#include "engine/content/assets.h"
#include "engine/scene/layout_file.h"
#include "features/book/screens/book_screen.h"
#include "features/events/chains/chain_event.h"
#include "features/events/screens/event_banner.h"
#include "ui/windows/ui_scene_settings.h"

namespace book {

using events::EventPackageType;

namespace {
bool HasLayout(const ui::Pack& pack, const engine::Template& layout) {
  return layout.IsSet() && pack.Has(layout.Layout());
}

// Checks the event screen by creating it outside of any scene.
std::string FindScreenErrors(ui::Pack& pack, engine::Engine& engine) {
  if (!pack.Windows()) return "scene_settings_null";
  const engine::Template* layout =
      pack.Windows()->GetBlueprint(engine::TypeOf<EventsBookStoryScreenController>(),
                                   core::ScreenUtils::IsTablet(), ui::VardScreenOrientation::Everything);
  std::unique_ptr<engine::Node> screen;
  try {
    if (layout) screen = engine.GetAssets().LoadLayoutFile(layout->Layout())->Build(engine);
  } catch (const engine::LayoutError& error) {
    base::LogWarning("BookPacks", error.what());
  }
  const auto* view = screen ? screen->GetInChildren<EventsBookStoryScreenView>() : nullptr;
  const std::string errors = view ? view->FindErrors() : "null";
  return errors.empty() ? "" : "event_screen_" + errors;
}
}  // namespace

// --- records

void EventsBookStoryBannerData::Describe(engine::Fields& fields) {
  fields("phone", BannerPhone);
  fields("tablet", BannerTablet);
}

const engine::Template& EventsBookStoryBannerData::GetBanner() const {
  return core::ScreenUtils::IsTablet() && BannerTablet.IsSet() ? BannerTablet : BannerPhone;
}

std::string EventsBookStoryBannerData::FindErrors(ui::Pack& pack) const {
  base::TextList errors;
  errors.AddIf(!BannerPhone.IsSet() || !pack.HasLayout<events::EventBannerBase>(GetBanner().Layout()),
               "banner_phone_null");
  errors.AddIf(!pack.Colours(), "themes_null");
  errors.AddIf(!pack.Texts(), "localization_null");
  return errors.Text();
}

std::string EventsBookStoryRewardsSliderPages::FindErrors(const ui::Pack& pack) const {
  if (!HasLayout(pack, AwardPageSolo)) return "award_page_solo_null";
  return HasLayout(pack, AwardPageAdditional) ? "" : "award_page_additional_null";
}

void EventsBookStoryData::Describe(engine::Fields& fields) {
  fields("picture", StoryPictures);
  fields("tutorial", TutorialPages.Pages);
  fields("finishWin", FinishWinContent);
  fields("finishLose", FinishLoseContent);
  fields("rewards", RewardsPagesPath);
}

std::string EventsBookStoryData::FindErrors(ui::Pack& pack, engine::Engine& engine) const {
  base::TextList errors;
  errors.AddWithPrefix("", FindScreenErrors(pack, engine));
  errors.AddIf(StoryPictures.empty(), "no_story_pictures");
  errors.AddIf(TutorialPages.Pages.empty(), "tutorial_pages_null");
  for (int index = 0; const engine::Template& page : TutorialPages.Pages)
    errors.AddIf(!HasLayout(pack, page), "tutorial_page_{0}_null", index++);
  errors.AddWithPrefix("rewards_pages_", RewardsPages ? RewardsPages->FindErrors(pack) : "null");
  errors.AddIf(!HasLayout(pack, FinishLoseContent), "finish_lose_null");
  errors.AddIf(!pack.Texts(), "localization_null");
  errors.AddIf(!pack.Colours(), "themes_null");
  errors.AddIf(!pack.AreLayoutsValid(), "layouts_damaged");
  return errors.Text();
}

// --- reading the packs

template <class Data, class FindErrorsFunction>
const Data* BookPacks::ReadRecord(EventPackageType type, std::string_view fileName,
                                  std::optional<Data>& cachedData, FindErrorsFunction findErrors) {
  if (cachedData) return &*cachedData;
  if (!_event.Packages().IsPackageDownloaded(type)) {
    _event.ReportException(base::Format("package_{0}", base::NameOf(type)), events::ExceptionReason::no_data,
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

bool BookPacks::HasResourcesThemes() {
  ui::Pack* pack = _event.Packages().Load(EventPackageType::Resources);
  if (!pack) return false;
  if (pack->Colours()) return true;
  _event.Packages().Reject(EventPackageType::Resources, "CommonEventThemesProviderSimpleScriptableStrings");
  return false;
}

}  // namespace book
