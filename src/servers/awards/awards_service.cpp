// Simulates the awards service, which returns the catalogue of all awards in the player's language.
#include "base/collections.h"
#include "base/number_text.h"
#include "features/awards/wire/messages.h"
#include "servers/awards/medal_lists.h"
#include "servers/services.h"

namespace servers {

namespace {
using CatalogueEntry = awards::AwardsCatalogResponseAwardModel;

using FolderTitles = std::map<std::string, std::string>;

FolderTitles ReadTitles(const Call& call, const std::string& folder) {
  using Translations = std::map<std::string, std::string>;
  const std::string file = "awards/" + folder + "/titles.json";
  if (!call.files.Find(file)) return {};
  const auto all = core::FromJson<std::map<std::string, Translations>>(call.files.Text(file)).value();
  FolderTitles titles;
  for (const auto& [name, translations] : all) {
    const std::string englishTitle = base::GetSafely(translations, "en");
    titles[name] = base::GetSafely(translations, call.RequireHeader("accept-language"), englishTitle);
  }
  return titles;
}

// `titlesByFolder` caches the titles that have been read.
std::string FindTitle(const Call& call, const Award& award,
                      std::map<std::string, FolderTitles>& titlesByFolder) {
  constexpr const char* AnyPicture = "*";
  const std::size_t slash = award.picture.rfind('/');
  const std::string folder = award.picture.substr(0, slash);
  if (!titlesByFolder.contains(folder)) titlesByFolder[folder] = ReadTitles(call, folder);
  const FolderTitles& titles = titlesByFolder[folder];
  const std::string titleKey = award.titleKey.empty() ? award.picture.substr(slash + 1) : award.titleKey;
  return base::GetSafely(titles, titleKey, base::GetSafely(titles, AnyPicture));
}

// Creates a catalogue entry with everything that only depends on the picture.
CatalogueEntry MakePictureEntry(const Call& call, const std::string& picture) {
  CatalogueEntry entry{.Res = "awards/" + picture, .Version = 1};
  for (const char* size : awards::PictureNames) entry.Crc.push_back(call.files.Crc(entry.Res + "/" + size));
  return entry;
}

// The id of a cup consists of its year and its month, such as 202103.
std::map<std::string, std::string> GetMonthOfCup(const Award& cup) {
  const std::uint32_t month = cup.id % 100, year = cup.id / 100;
  return {{awards::DcMonth, std::to_string(month)}, {awards::DcYear, std::to_string(year)}};
}

// Caches what several awards have in common, because reading it from files takes time.
struct AwardFileCache {
  std::map<std::string, CatalogueEntry> entriesByPicture;
  std::map<std::string, FolderTitles> titlesByFolder;
};

CatalogueEntry MakeEntry(const Call& call, const Award& award, AwardFileCache& cache) {
  if (!cache.entriesByPicture.contains(award.picture))
    cache.entriesByPicture[award.picture] = MakePictureEntry(call, award.picture);
  CatalogueEntry entry = cache.entriesByPicture[award.picture];
  entry.Meta = {.AwardId = award.id,
                .Type = GetAwardType(award.id),
                .Localization = {{awards::TitleKey, FindTitle(call, award, cache.titlesByFolder)}}};
  return entry;
}

Response ListAwards(const Call& call) {
  call.ParseRecordBody<awards::AwardsCatalogRequestModel>();  // rejects invalid requests
  awards::AwardsCatalogResponseModel catalogue{.Cdn = call.Cdns("/")};
  AwardFileCache fileCache;
  const std::vector<Award> cups = ListCups(call), medals = ListMedals(call);
  catalogue.Content.reserve(cups.size() + medals.size());
  for (const Award& cup : cups) {
    CatalogueEntry& entry = catalogue.Content.emplace_back(MakeEntry(call, cup, fileCache));
    entry.Meta.UiParams = GetMonthOfCup(cup);
  }
  for (const Award& medal : medals) catalogue.Content.push_back(MakeEntry(call, medal, fileCache));
  return call.RespondIfChanged(BinaryResponse(catalogue), "x-vard-etag");
}

// Old cup ids contain the month and the year: "0321" is the cup for March 2021. Other ids are ignored.
Response ResolveLegacyIds(const Call& call) {
  awards::AwardsMigrationResponseModel response;
  const auto request = call.ParseRecordBody<awards::AwardsMigrationRequestModel>();
  for (const std::string& id : request.LegacyAwardIds) {
    const int monthAndYear = id.size() == 4 ? base::ParseExactNumber<int>(id).value_or(0) : 0;
    const int month = monthAndYear / 100, year = 2000 + monthAndYear % 100;
    if (month >= 1 && month <= 12) response.Awards.push_back({CupId(year, month), id});
  }
  return BinaryResponse(response);
}
}  // namespace

Response ServeAwards(Call& call) {
  const bool isCatalogue = call.Is(Method::Post, "/api/v1/awards");
  if (!isCatalogue && !call.Is(Method::Post, "/api/v1/migrate")) return NotFound();
  call.RequireHeaders({"x-vard-eaid", "user-agent"});
  Require(call.Header("Content-Type") == "application/octet-stream", "the body must be a record",
          UnsupportedContentType);
  return isCatalogue ? ListAwards(call) : ResolveLegacyIds(call);
}

}  // namespace servers
