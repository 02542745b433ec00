#include "features/book/screens/pack_records.h"

#include "base/text_list.h"
#include "core/device/screen_utils.h"
#include "engine/content/assets.h"
#include "engine/scene/layout_file.h"
#include "features/book/screens/book_screen.h"
#include "features/events/screens/event_banner.h"
#include "ui/packs/pack.h"
#include "ui/windows/ui_scene_settings.h"

namespace book {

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

}  // namespace book
