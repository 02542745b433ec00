// Tests invalid records in the packs that the game downloads. Each record is read as a part of its own pack,
// because it refers to other files there. Then it is checked in the same way as in the game.
#include "features/book/screens/book_packs.h"
#include "features/croco/screens/pack_data.h"
#include "features/holiday/screens/pack_data.h"
#include "features/rating/texts/rate_us_localization_facade.h"
#include "features/seasons/content/pack_records.h"
#include "features/seasons/screens/popups/finish_popup.h"
#include "features/seasons/screens/popups/reward_popup.h"
#include "features/seasons/screens/popups/tutorial_popup.h"
#include "features/seasons/screens/postcards/postcard_screen_configurator.h"
#include "features/team_race/screens/pack_data.h"
#include "features/tournaments/backend/resource_loader.h"
#include "fuzz/frame/fuzzed_screen.h"
#include "fuzz/frame/readers.h"
#include "ui/packs/pack.h"
#include "ui/sound/sound_engine_settings.h"
#include "ui/texts/font_styles.h"

namespace fuzz {

namespace {
// Opens a pack by its path. The pack stays open until the program ends.
ui::Pack& PackAt(const std::string& path) {
  static auto* const packs = new std::map<std::string, std::unique_ptr<ui::Pack>>;
  std::unique_ptr<ui::Pack>& pack = (*packs)[path];
  if (!pack) pack = ui::Pack::Mount(FuzzedScreen::Get().engine, base::ProgramFolder() / "served" / path);
  return *pack;
}

template <class T>
Reader RecordOf(
    const std::string& path, std::string name,
    bool (*isValid)(T&, ui::Pack&) = [](T&, ui::Pack&) { return true; }) {
  ui::Pack& pack = PackAt(path);
  const auto read = [&pack, name, isValid](Input input) {
    FuzzedScreen::Get().engine.GetAssets().AddText(pack.NameOf(name), SeedOf(input));
    std::optional<T> record = pack.Record<T>(name);
    return record && isValid(*record, pack);
  };
  return {path + ": " + name, read, {pack.ReadText(name).value()}};
}

bool IsValidQuest(croco::CrocoQuestEventScreenPackSettings& settings, ui::Pack&) {
  return settings.Scroll.IsValid();
}

bool IsValidField(holiday::EventPreparationFieldSettings& field, ui::Pack& pack) {
  field.AllIds();
  return field.FindErrors([&pack](const std::string& picture) { return pack.Has(picture); }).empty();
}

bool IsValidTutorial(seasons::LiveOpsTutorialPages& tutorial, ui::Pack&) {
  tutorial.SetVariant(3);
  return tutorial.GetPagesCount() > 0;
}

bool HasPages(events::EventPages& tutorial, ui::Pack&) {
  return !tutorial.ToPages().empty();
}

bool IsReadableInSomeLanguage(rating::RateUsLocalizationConfig& texts, ui::Pack&) {
  return std::ranges::any_of(texts.FilesList, [](const auto& file) { return file.CreateData().has_value(); });
}
}  // namespace

std::vector<Reader> Readers() {
  const std::string map = "seasons/map/resources.pack", croco = "events/croco/resources.pack",
                    race = "events/race/resources.pack", book = "events/book/sheep/resources.pack",
                    holiday = "events/holiday/resources.pack";
  return {
      RecordOf<seasons::LiveOpsBannerData>("seasons/map/banner.pack", "config/banner"),
      RecordOf<seasons::LiveOpsBundleData>("seasons/postcards/resources.pack", "config/bundle"),
      RecordOf<seasons::LiveOpsFinishPopupItems>(map, "config/finish"),
      RecordOf<seasons::LiveOpsRewardPopupPages>(map, "config/rewards"),
      RecordOf<seasons::LiveOpsTutorialPages>(map, "config/tutorial", IsValidTutorial),
      RecordOf<tournaments::TournamentsBundleData>("tournaments/fete.pack", "TournamentsBundleData"),
      RecordOf<croco::CrocoQuestEventScreenPackSettings>(croco, "screen_settings", IsValidQuest),
      RecordOf<croco::CrocoQuestEventRewardsSliderPages>(croco, "rewards"),
      RecordOf<events::EventPages>(croco, "tutorials", HasPages),
      RecordOf<ui::SoundEngineSettings>(croco, "config/sounds"),
      RecordOf<team_race::TeamRaceLooks>(race, "looks"),
      RecordOf<team_race::TeamRaceRewardPages>(race, "rewards"),
      RecordOf<book::EventsBookStoryBannerData>("events/book/sheep/banner.pack", "EventsBookStoryBanner"),
      RecordOf<book::EventsBookStoryData>(book, "EventsBookStoryData"),
      RecordOf<book::EventsBookStoryRewardsSliderPages>(book, "rewards"),
      RecordOf<holiday::EventPreparationBannerData>("events/holiday/banner.pack",
                                                    "EventPreparationBannerData"),
      RecordOf<holiday::EventPreparationData>(holiday, "EventPreparationData"),
      RecordOf<holiday::EventPreparationFieldSettings>(holiday, "EventPreparationFieldSettings",
                                                       IsValidField),
      RecordOf<holiday::EventPreparationFieldTabletSettings>(holiday, "EventPreparationFieldTabletSettings"),
      RecordOf<rating::RateUsLocalizationConfig>("rate_us_loc.pack", "config/languages",
                                                 IsReadableInSomeLanguage),
      RecordOf<ui::FontFile>("rating/european.pack", "config/fonts"),
  };
}

}  // namespace fuzz
