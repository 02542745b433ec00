// The file format can't distinguish an empty list from a missing one, so empty lists are reported as "null".
#include "features/avatars/rules/catalogue_checks.h"

#include "base/text_list.h"

namespace avatars {

namespace {
void AddEntryErrors(const AvatarsCatalogResponseAvatarModel& entry, base::TextList& errors) {
  errors.AddIf(entry.avatar_id == 0, "avatar_id is 0");
  errors.AddIf(entry.res.empty(), "res is null or empty");
}

void AddEntryErrors(const AvatarsCatalogResponseBasicAvatarModel& entry, base::TextList& errors) {
  AddEntryErrors(static_cast<const AvatarsCatalogResponseAvatarModel&>(entry), errors);
  errors.AddIf(entry.rules.empty(), "rules is null");
  errors.AddIf(entry.rules.size() > 1, "more than one rule");
  errors.AddIf(entry.rules.size() == 1 && entry.rules.begin()->second == 0, "rule value is 0");
}

template <class Entry>
base::TextList FindCatalogueErrors(const AvatarsCatalogResponseModel<Entry>& catalogue) {
  const auto& [cdn, models] = catalogue;
  base::TextList errors;
  errors.AddIf(cdn.empty(), "cdn is null");
  errors.AddIf(!cdn.empty() && std::ranges::all_of(cdn, &std::string::empty), "no valid cdn");
  for (std::size_t i = 0; i < models.size(); ++i) {
    AddEntryErrors(models[i], errors);
    for (std::size_t j = i + 1; j < models.size(); ++j)
      errors.AddIf(models[i].avatar_id == models[j].avatar_id, "models {0} and {1} have same avatar_id", i,
                   j);
  }
  return errors;
}
}  // namespace

std::string FindErrors(const AvatarsCatalogResponseBasicModel& catalogue) {
  base::TextList errors = FindCatalogueErrors(catalogue);
  if (!errors.Text().empty()) return errors.Text();
  const auto& models = catalogue.models;
  for (std::size_t i = 0; i < models.size(); ++i)
    errors.AddIf(models[i].RuleType() != models[0].RuleType(), "model {0} has wrong rule type", i);
  for (std::size_t i = 0; i < models.size(); ++i)
    for (std::size_t j = i + 1; j < models.size(); ++j)
      errors.AddIf(models[i].order == models[j].order, "models {0} and {1} have same order", i, j);
  return errors.Text();
}

std::string FindErrors(const AvatarsCatalogResponseSpecialModel& catalogue) {
  return FindCatalogueErrors(catalogue).Text();
}

std::string FindErrors(const AvatarsCatalogResponseGeneralModel& catalogue) {
  return FindCatalogueErrors(catalogue).Text();
}

}  // namespace avatars
