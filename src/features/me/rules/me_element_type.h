// The types of rows in the "Me" tab.
#pragma once

#include "base/enum_names.h"

namespace me {

enum class MeWindowElementType {
  EmptySpace = 0,
  Profile = 1,
  Awards = 2,
  MyCollection = 3,
  Settings = 4,
  HowToPlay = 5,
  Rules = 6,
  Help = 7,
  NewMessages = 8,
  AboutGame = 9,
  PrivacyPreferences = 10,
  PrivacyRights = 11,
  MathPuzzle = 12,
  CrossPromo = 15,
  Statistics = 16,
  Debug = 17,
  Divider = 18,
  Avatars = 19
};

// The names that are used in assets/config/me.xml. Spaces and lines have no name, because they are added
// automatically. The other types without a name aren't used.
constexpr auto NamesOf(MeWindowElementType) {
  using enum MeWindowElementType;
  return base::EnumNames<MeWindowElementType>({{Avatars, "avatars"},
                                               {Awards, "awards"},
                                               {Statistics, "statistics"},
                                               {Settings, "settings"},
                                               {HowToPlay, "howToPlay"},
                                               {Rules, "rules"},
                                               {Help, "help"},
                                               {NewMessages, "newMessages"},
                                               {AboutGame, "about"},
                                               {PrivacyPreferences, "privacyPreferences"},
                                               {PrivacyRights, "privacyRights"},
                                               {MathPuzzle, "mathPuzzle"},
                                               {CrossPromo, "crossPromo"}});
}

}  // namespace me
