// Lists the binders of the core game. A binder is a function that creates the services of one module.
// Features declare their own binders in their feature.h.
#pragma once

#include "app/start_options.h"
#include "core/services/binding.h"

namespace app {

using core::Binding;

// --- network.cpp
void BindServers(Binding&);
void BindContentDelivery(Binding&);
void BindUploads(Binding&);
void BindWebRequests(Binding&);
void BindNetwork(Binding&);
void BindServerLinks(Binding&);

// --- wave_one.cpp
void BindSystem(Binding&);
void AlertAboutFailedSaves(Binding&);
void BindAppController(Binding&);
void BindAbTestGroups(Binding&);
void BindRemoteConfiguration(Binding&);
void BindDevice(Binding&);
void BindAdvertisements(Binding&);
void BindSupportDesk(Binding&);
void BindFolders(Binding&);
void BindStoredValues(Binding&);
void BindSaveFiles(Binding&);
void BindOrientation(Binding&);
void BindThemes(Binding&);
void BindSignals(Binding&);

// --- wave_two.cpp
void BindCrashReports(Binding&);
void BindFocus(Binding&);
void BindNotifications(Binding&);
void BindOtherApplications(Binding&);
void BindSettings(Binding&);
void ApplyScreenAutoLockSetting(Binding&);
void BindWindowHistory(Binding&);
void BindDatabase(Binding&);
void BindSaveManagers(Binding&);
void BindCrossSceneData(Binding&);
void BindDeviceType(Binding&);
void BindTexts(Binding&);
void BindFonts(Binding&);
void BindProfiles(Binding&);
void BindFeatures(Binding&);
void BindMainWindows(Binding&);
void BindSounds(Binding&);
void BindScreenTracker(Binding&);

// --- wave_three.cpp
void BindPopups(Binding&);
void BindGameAbTests(Binding&);
void BindHints(Binding&);
void CompensateForRemovedDifficulties(Binding&);
void BindLevels(Binding&);
void BindUserLevel(Binding&);
void BindLevelOrder(Binding&);
void BindStyles(Binding&);
void BindScoreRules(Binding&);
void BindAreYouSure(Binding&);
void BindRewardedAds(Binding&);
void BindTabs(Binding&);
void BindTutorial(Binding&);
void BindAdWarning(Binding&);
void BindCrossPromo(Binding&);
void BindReturnAfterAbsence(Binding&);
void BindStartOfLevels(Binding&);
void BindGameplayServices(Binding&);
void BindEventLevels(Binding&);
void BindGameWindow(Binding&);
void BindMenu(Binding&);
void BindGameTypes(Binding&);
void BindDeepLinks(Binding&);
void DeleteDataOnRequest(Binding&);
void HandleSessionChanges(Binding&);
void AddBonusHintsFromConfig(Binding&);
void BindWinScreenContent(Binding&);
void AskForNotifications(Binding&);

}  // namespace app
