// The features that this build contains. A feature that is enabled here may still be inactive for some
// players. The list is read from assets/config/features*.xml:
//
//   const FeatureConfig features = FeatureConfigProvider::CurrentConfig(engine);
//   if (features.IsAlwaysDisabled(Feature::Tournaments)) …
#pragma once

#include <array>
#include <map>
#include <utility>
#include <vector>

#include "base/enum_names.h"

namespace engine {
class Engine;
class Fields;
}  // namespace engine

namespace platform {

// Configurable counts as enabled in this build: RuntimeEnabled returns true for it as well as for
// AlwaysEnabled. Only AlwaysDisabled gives false.
enum class FeatureState { AlwaysDisabled = 0, AlwaysEnabled = 1, Configurable = 2 };

constexpr auto NamesOf(FeatureState) {
  using enum FeatureState;
  return base::EnumNames<FeatureState>(
      {{AlwaysDisabled, "AlwaysDisabled"}, {AlwaysEnabled, "AlwaysEnabled"}, {Configurable, "Configurable"}});
}

// The numbers are explicit and have gaps at 1 and 10, so removing a feature or inserting one
// doesn't shift the values of the others. The numbers also determine the order of the map that
// FeaturesDict returns.
enum class Feature {
  Tournaments = 0,
  CrossPromo = 2,
  AdWarning = 3,
  FastMode = 4,
  DiffProgress = 5,
  Migration = 6,
  EventsCore = 7,
  KillerOldTutor = 8,
  MathPuzzle = 9,
  Awards = 11,
  AutoComplete = 12,
  NewDbExtreme = 13,
  SmartHints = 14,
  UnlockDifficulty = 15,
  UserProgress = 16,
  CrocoQuest = 17,
  TeamRace = 18,
  SudokuOfTheDay = 19,
  RateUs = 20,
  DeleteFastGiant = 21,
  AreYouSure = 22,
  LevelOrder = 23,
  Me = 24,
  BestScores = 25,
  BookStory = 26,
  Rewarded = 27,
  Avatars = 28
};

// A new feature needs an entry here as well as in the enumeration, or it has no name.
constexpr auto NamesOf(Feature) {
  using enum Feature;
  return base::EnumNames<Feature>({{Tournaments, "Tournaments"},
                                   {CrossPromo, "CrossPromo"},
                                   {AdWarning, "AdWarning"},
                                   {FastMode, "FastMode"},
                                   {DiffProgress, "DiffProgress"},
                                   {Migration, "Migration"},
                                   {EventsCore, "EventsCore"},
                                   {KillerOldTutor, "KillerOldTutor"},
                                   {MathPuzzle, "MathPuzzle"},
                                   {Awards, "Awards"},
                                   {AutoComplete, "AutoComplete"},
                                   {NewDbExtreme, "NewDbExtreme"},
                                   {SmartHints, "SmartHints"},
                                   {UnlockDifficulty, "UnlockDifficulty"},
                                   {UserProgress, "UserProgress"},
                                   {CrocoQuest, "CrocoQuest"},
                                   {TeamRace, "TeamRace"},
                                   {SudokuOfTheDay, "SudokuOfTheDay"},
                                   {RateUs, "RateUs"},
                                   {DeleteFastGiant, "DeleteFastGiant"},
                                   {AreYouSure, "AreYouSure"},
                                   {LevelOrder, "LevelOrder"},
                                   {Me, "Me"},
                                   {BestScores, "BestScores"},
                                   {BookStory, "BookStory"},
                                   {Rewarded, "Rewarded"},
                                   {Avatars, "Avatars"}});
}

// A list of entries that is searched from front to back. Switch changes only the object on which
// it is called, not the asset or configurations that were loaded separately.
class FeatureConfig {
 public:
  static constexpr const char* RecordName = "FeatureConfig";
  void Describe(engine::Fields& fields);  // fields: feature, one element per entry

  // If a feature has several entries, the first one applies. A feature without an entry is always disabled.
  std::map<Feature, FeatureState> FeaturesDict() const;
  FeatureState GetState(Feature feature) const;
  bool IsAlwaysDisabled(Feature feature) const { return GetState(feature) == FeatureState::AlwaysDisabled; }
  // False for a feature without an entry, because GetState reports it as AlwaysDisabled.
  bool RuntimeEnabled(Feature feature) const { return !IsAlwaysDisabled(feature); }
  // Overrides the state of a feature.
  void Switch(Feature feature, bool isOn);

 private:
  // A default entry stands for Tournaments in the state AlwaysDisabled. In front of a real entry
  // for Tournaments, it would hide that entry.
  struct FeatureInfo {
    Feature feature = Feature::Tournaments;
    FeatureState state = FeatureState::AlwaysDisabled;
    void Describe(engine::Fields& fields);
  };
  // May hold several entries for one feature, because Switch adds to the front and removes
  // nothing. If FastMode is AlwaysEnabled, Switch(FastMode, false) puts AlwaysDisabled before it,
  // and GetState returns that. Switching it on again puts Configurable in front of both, so the
  // original AlwaysEnabled doesn't come back.
  std::vector<FeatureInfo> _features;
};

// Each edition of the game has its own list of features.
struct FeatureConfigProvider {
  static FeatureConfig ClassicConfig(engine::Engine& engine);
  static FeatureConfig KillerConfig(engine::Engine& engine);
  // Determines the edition whose list callers get. Each call returns a separate object, so an
  // override made with Switch on an earlier result isn't in the new one. Keep and pass on the
  // switched object if the override should apply elsewhere.
  static FeatureConfig CurrentConfig(engine::Engine& engine) { return ClassicConfig(engine); }
};

}  // namespace platform
