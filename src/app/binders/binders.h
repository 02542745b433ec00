// Lists the binders of the core game. A binder is a function that creates the services of one module.
// Features declare their own binders in their feature.h.
#pragma once

#include "app/start_options.h"
#include "core/services/binding.h"

namespace app {

using core::Binding;

// --- platform.cpp
void BindSystem(Binding&);
void BindAppController(Binding&);
void BindAbTestGroups(Binding&);
void BindRemoteConfiguration(Binding&);
void BindDevice(Binding&);
void BindSupportDesk(Binding&);
void BindCrashReports(Binding&);
void BindFocus(Binding&);
void BindNotifications(Binding&);
void BindOtherApplications(Binding&);
void BindFeatures(Binding&);
void BindGameAbTests(Binding&);
void AskForNotifications(Binding&);

// --- ads.cpp
void BindAdvertisements(Binding&);
void BindScreenTracker(Binding&);
// Run this after BindAdvertisements() and BindAreYouSure(), because it reads at once whether a
// defeat must be confirmed.
void BindRewardedAds(Binding&);
// Needs the ads from BindAdvertisements() and the tutorial from BindTutorial().
void BindAdWarning(Binding&);
void BindCrossPromo(Binding&);

// --- network.cpp
void BindServers(Binding&);
void BindContentDelivery(Binding&);
void BindUploads(Binding&);
void BindWebRequests(Binding&);
void BindNetwork(Binding&);
void BindServerLinks(Binding&);

// --- saves.cpp
void BindFolders(Binding&);
void BindStoredValues(Binding&);
void BindSaveFiles(Binding&);
void BindSettings(Binding&);
void BindDatabase(Binding&);
void BindSaveManagers(Binding&);
void BindProfiles(Binding&);
void DeleteDataOnRequest(Binding&);

// --- failed_save_alert.cpp
void AlertAboutFailedSaves(Binding&);

// --- levels.cpp
void BindHints(Binding&);
// Adds to the hints that BindHints() creates.
void CompensateForRemovedDifficulties(Binding&);
void BindLevels(Binding&);
// Needs the difficulties, weights and level events from BindLevels().
void BindUserLevel(Binding&);
// Also builds on BindLevels(), whose default provider it either uses as it is or wraps.
void BindLevelOrder(Binding&);
void BindScoreRules(Binding&);
// Needs the stored hints from BindHints().
void AddBonusHintsFromConfig(Binding&);

// --- game_flow.cpp
void BindCrossSceneData(Binding&);
void BindAreYouSure(Binding&);
void BindTutorial(Binding&);
// Comes after BindRewardedAds() and BindCrossSceneData(), whose services it passes on.
void BindReturnAfterAbsence(Binding&);
// Needs the controllers from BindReturnAfterAbsence() and BindAdWarning().
void BindStartOfLevels(Binding&);
void BindGameplayServices(Binding&);
// One of the last in this group: it uses the results of BindStartOfLevels(),
// BindGameplayServices() and BindUserLevel().
void BindEventLevels(Binding&);
void BindGameTypes(Binding&);
void BindDeepLinks(Binding&);
// Comes after BindDeepLinks() and BindCrossPromo(), as its listener keeps references to what they
// create.
void HandleSessionChanges(Binding&);

// --- screens.cpp
void BindDeviceType(Binding&);
void BindOrientation(Binding&);
void BindThemes(Binding&);
void BindSignals(Binding&);
void ApplyScreenAutoLockSetting(Binding&);
void BindWindowHistory(Binding&);
void BindTexts(Binding&);
void BindFonts(Binding&);
void BindMainWindows(Binding&);
void BindSounds(Binding&);
void BindPopups(Binding&);
void BindStyles(Binding&);
void BindTabs(Binding&);
void BindGameWindow(Binding&);
void BindMenu(Binding&);
void BindWinScreenContent(Binding&);

}  // namespace app
