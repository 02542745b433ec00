/*
 * Tests the order in which an updater requests a catalogue, writes it, stores its etag and
 * notifies subscribers. RecordedCatalogue replaces the callbacks with ones that append words to a
 * string, and answers requests only when Respond is called. A test can therefore compare the whole
 * course of an update with one text.
 */
#include "content/profile/catalogue_updater.h"

#include <gmock/gmock.h>

namespace content {
namespace {

using Verdict = CatalogueUpdater::Verdict;

// A catalogue updater that records its steps in `steps`.
struct RecordedCatalogue {
  explicit RecordedCatalogue(CatalogueUpdater::Settings settings = {})
      : updater(AddCallbacks(std::move(settings))) {}

  CatalogueUpdater::Settings AddCallbacks(CatalogueUpdater::Settings settings) {
    // The callbacks keep a pointer to this object, so it must not be copied or moved.
    settings.Request = [this](const std::string& etag, OnResponse responseCallback, OnFailure) {
      steps += "request(" + etag + ") ";
      onResponse = std::move(responseCallback);
    };
    settings.Accept = [this](const auto&) { return verdict; };
    settings.Write = [this](auto) {
      steps += "write ";
      return canWrite;
    };
    settings.StoreEtag = [this](const std::string& etag) { steps += "store(" + etag + ") "; };
    return settings;
  }
  void Respond(int status, const std::string& etag) {
    onResponse({.ResponseHeaders = {{"x-vard-etag", etag}}, .ResponseCode = status});
  }

  Verdict verdict = Verdict::Accepted;
  bool canWrite = true;
  std::string steps;
  OnResponse onResponse;
  CatalogueUpdater updater;
  // Has to be declared after the updater, which must exist before the subscription and outlive it.
  base::Subscription subscription =
      updater.OnUpdated.Subscribe([this](bool isSuccess) { steps += isSuccess ? "updated " : "failed "; });
};

TEST(CatalogueUpdater, StoresTheEtagOnlyAfterTheCatalogueWasAcceptedAndWritten) {
  struct Case {
    int status;
    std::string newEtag;
    Verdict verdict;
    bool canWrite;
    std::string steps;
  };
  // An etag stored without its catalogue would make the server answer 304 after a restart, and the
  // old catalogue would stay. After a failed write, the new etag is therefore only used in memory.
  // A refused catalogue counts as updated but keeps the old etag.
  for (const auto& [status, newEtag, verdict, canWrite, steps] :
       {Case{200, "new", Verdict::Accepted, true, "request(old) write store(new) updated request(new) "},
        Case{200, "new", Verdict::Accepted, false, "request(old) write updated request(new) "},
        Case{200, "", Verdict::Accepted, true, "request(old) write updated request() "},
        Case{200, "new", Verdict::Refused, true, "request(old) updated request(old) "},
        Case{200, "new", Verdict::Unreadable, true, "request(old) failed request(old) "},
        Case{304, "new", Verdict::Unreadable, true, "request(old) updated request(old) "}}) {
    RecordedCatalogue catalogue({.ClearsEtagIfMissing = true});
    catalogue.verdict = verdict;
    catalogue.canWrite = canWrite;
    catalogue.updater.SetEtag("old");
    catalogue.updater.Update();
    catalogue.Respond(status, newEtag);
    // Shows which etag the updater remembers, because the request contains it.
    catalogue.updater.Update();
    EXPECT_EQ(catalogue.steps, steps);
  }
}

TEST(CatalogueUpdater, AnAbortedUpdateFailsOnceAndItsResponseIsIgnored) {
  RecordedCatalogue catalogue({.NotifiesSubscribersOnlyOnce = true});
  catalogue.updater.Abort();
  EXPECT_EQ(catalogue.steps, "");
  catalogue.updater.Update();
  // Does nothing while the first request is running, so the steps contain a single request.
  catalogue.updater.Update();
  catalogue.updater.Abort();
  EXPECT_EQ(catalogue.steps, "request() failed ");
  catalogue.Respond(200, "ignored");
  catalogue.updater.Update();
  catalogue.Respond(200, "accepted");
  EXPECT_EQ(catalogue.steps, "request() failed request() write store(accepted) ")
      << "the second result isn't reported, because the subscriber has already been notified once";
}

}  // namespace
}  // namespace content
