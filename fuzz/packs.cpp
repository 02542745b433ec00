// Feeds malformed records to the code that reads them from downloaded packages. A record can refer to other
// files in its package. Therefore, each fuzz target uses a real package and only replaces one record.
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
#include "fuzz/frame/fuzz_target.h"
#include "fuzz/frame/fuzzed_screen.h"
#include "ui/packs/pack.h"
#include "ui/sound/sound_engine_settings.h"
#include "ui/texts/font_styles.h"

namespace fuzz {

namespace {
// Opens a pack by its path. The pack stays open until the program ends.
ui::Pack& OpenPack(const std::string& path) {
  // Never deleted, so no pack is destroyed while the program's static objects are being taken down
  // at exit.
  static auto* const openPacks = new std::map<std::string, std::unique_ptr<ui::Pack>>;
  // An unknown path inserts a null pointer, which the next line replaces with the mounted pack.
  // Later calls with this path return the same pack, so the four targets for the croco resources
  // share one.
  std::unique_ptr<ui::Pack>& pack = (*openPacks)[path];
  if (!pack) pack = ui::Pack::Mount(FuzzedScreen::Get().engine, base::ProgramFolder() / "served" / path);
  return *pack;
}

// Creates a fuzz target that replaces the record `recordName` in a pack with the input, and reads it.
template <class T>
FuzzTarget CreatePackRecordTarget(
    const std::string& packPath, std::string recordName,
    bool (*isValid)(T&, ui::Pack&) = [](T&, ui::Pack&) { return true; }) {
  // The target refers to this pack without owning it. That works because OpenPack never closes a
  // pack.
  ui::Pack& pack = OpenPack(packPath);
  // The record's name is copied into the function, since the function outlives this call.
  const auto read = [&pack, recordName, isValid](FuzzInput input) {
    // Stores the input under the name that the pack uses for this record, so that the next line
    // reads it instead of the original text. Everything else in the pack stays real, which lets
    // references to other files work. The replacement isn't undone afterwards; the next input
    // overwrites it.
    FuzzedScreen::Get().engine.GetAssets().AddText(pack.NameOf(recordName), std::string(base::AsText(input)));
    // Empty if the text can't be read as a T. Then the check below is skipped and the input counts
    // as invalid.
    std::optional<T> record = pack.Record<T>(recordName);
    return record && isValid(*record, pack);
  };
  // The seed is the original text, read here before this target has replaced it. value() throws if
  // the pack has no such text, so a wrong name is noticed while the targets are being listed.
  return {packPath + ": " + recordName, read, {pack.ReadText(recordName).value()}};
}

bool IsValidQuest(croco::CrocoQuestEventScreenPackSettings& settings, ui::Pack&) {
  return settings.Scroll.IsValid();
}

// Besides finding errors, this lists the ids once just to run that code. Pictures are looked up in
// the pack the record belongs to, so a made-up picture name is reported as missing to FindErrors.
bool IsValidField(holiday::EventPreparationFieldSettings& field, ui::Pack& pack) {
  field.AllIds();
  const auto hasPicture = [&pack](const std::string& picture) { return pack.Has(picture); };
  return field.FindErrors(hasPicture).empty();
}

// The variant is set before the pages are counted, so the count is the one for a tutorial with a
// variant chosen.
bool IsValidTutorial(seasons::LiveOpsTutorialPages& tutorial, ui::Pack&) {
  const int variant = 3;
  tutorial.SetVariant(variant);
  return tutorial.GetPagesCount() > 0;
}

// The conversion to pages is what is tested here. A record that can be read but yields no pages
// counts as invalid.
bool HasPages(events::EventPages& tutorial, ui::Pack&) {
  return !tutorial.ToPages().empty();
}

// Stops at the first file whose data can be created, so files after it aren't tried. An empty list
// gives false.
bool IsReadableInSomeLanguage(rating::RateUsLocalizationConfig& texts, ui::Pack&) {
  return std::ranges::any_of(texts.FilesList, [](const auto& file) { return file.CreateData().has_value(); });
}
}  // namespace

// Each row names the type to read, the pack, the record and, if reading alone isn't enough, a
// check. Listing opens all these packs and reads the seeds, so the served folder must be complete
// before the first input runs. The pack's path is part of a target's name, which keeps the records
// called "rewards" in the croco, race and book packs apart.
std::vector<FuzzTarget> ListFuzzTargets() {
  const std::string map = "seasons/map/resources.pack", croco = "events/croco/resources.pack",
                    race = "events/race/resources.pack", book = "events/book/sheep/resources.pack",
                    holiday = "events/holiday/resources.pack";
  return {
      CreatePackRecordTarget<seasons::LiveOpsBannerData>("seasons/map/banner.pack", "config/banner"),
      CreatePackRecordTarget<seasons::LiveOpsBundleData>("seasons/postcards/resources.pack", "config/bundle"),
      CreatePackRecordTarget<seasons::LiveOpsFinishPopupItems>(map, "config/finish"),
      CreatePackRecordTarget<seasons::LiveOpsRewardPopupPages>(map, "config/rewards"),
      CreatePackRecordTarget<seasons::LiveOpsTutorialPages>(map, "config/tutorial", IsValidTutorial),
      CreatePackRecordTarget<tournaments::TournamentsBundleData>("tournaments/fete.pack",
                                                                 "TournamentsBundleData"),
      CreatePackRecordTarget<croco::CrocoQuestEventScreenPackSettings>(croco, "screen_settings",
                                                                       IsValidQuest),
      CreatePackRecordTarget<croco::CrocoQuestEventRewardsSliderPages>(croco, "rewards"),
      CreatePackRecordTarget<events::EventPages>(croco, "tutorials", HasPages),
      CreatePackRecordTarget<ui::SoundEngineSettings>(croco, "config/sounds"),
      CreatePackRecordTarget<team_race::TeamRaceLooks>(race, "looks"),
      CreatePackRecordTarget<team_race::TeamRaceRewardPages>(race, "rewards"),
      CreatePackRecordTarget<book::EventsBookStoryBannerData>("events/book/sheep/banner.pack",
                                                              "EventsBookStoryBanner"),
      CreatePackRecordTarget<book::EventsBookStoryData>(book, "EventsBookStoryData"),
      CreatePackRecordTarget<book::EventsBookStoryRewardsSliderPages>(book, "rewards"),
      CreatePackRecordTarget<holiday::EventPreparationBannerData>("events/holiday/banner.pack",
                                                                  "EventPreparationBannerData"),
      CreatePackRecordTarget<holiday::EventPreparationData>(holiday, "EventPreparationData"),
      CreatePackRecordTarget<holiday::EventPreparationFieldSettings>(holiday, "EventPreparationFieldSettings",
                                                                     IsValidField),
      CreatePackRecordTarget<holiday::EventPreparationFieldTabletSettings>(
          holiday, "EventPreparationFieldTabletSettings"),
      CreatePackRecordTarget<rating::RateUsLocalizationConfig>("rate_us_loc.pack", "config/languages",
                                                               IsReadableInSomeLanguage),
      CreatePackRecordTarget<ui::FontFile>("rating/european.pack", "config/fonts"),
  };
}

}  // namespace fuzz
