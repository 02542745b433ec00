#include "content/profile/catalogue_updater.h"

#include <gmock/gmock.h>

namespace content {
namespace {

using Verdict = CatalogueUpdater::Verdict;

// A catalogue updater that records its steps in `steps`.
struct NotedCatalogue {
  explicit NotedCatalogue(CatalogueUpdater::Settings settings = {})
      : updater(Complete(std::move(settings))) {}

  CatalogueUpdater::Settings Complete(CatalogueUpdater::Settings settings) {
    settings.Request = [this](const std::string& etag, OnResponse onAnswer, OnFailure) {
      steps += "ask(" + etag + ") ";
      answer = std::move(onAnswer);
    };
    settings.Accept = [this](const auto&) { return verdict; };
    settings.Write = [this](auto) {
      steps += "write ";
      return canWrite;
    };
    settings.StoreEtag = [this](const std::string& etag) { steps += "store(" + etag + ") "; };
    return settings;
  }
  void Answer(int status, const std::string& etag) {
    answer({.ResponseHeaders = {{"x-vard-etag", etag}}, .ResponseCode = status});
  }

  Verdict verdict = Verdict::Accepted;
  bool canWrite = true;
  std::string steps;
  OnResponse answer;
  CatalogueUpdater updater;
  base::Subscription listening =
      updater.OnUpdated.Subscribe([this](bool isSuccess) { steps += isSuccess ? "yes " : "no "; });
};

TEST(CatalogueUpdater, StoresOnlyTheEtagOfWhatItHasAcceptedAndWritten) {
  using Case = std::tuple<int, Verdict, bool, const char*, const char*>;
  for (const auto& [status, verdict, canWrite, etag, steps] :
       {Case{200, Verdict::Accepted, true, "b", "ask(a) write store(b) yes ask(b) "},
        {200, Verdict::Accepted, false, "b", "ask(a) write yes ask(b) "},
        {200, Verdict::Accepted, true, "", "ask(a) write yes ask() "},
        {200, Verdict::Refused, true, "b", "ask(a) yes ask(a) "},
        {200, Verdict::Unreadable, true, "b", "ask(a) no ask(a) "},
        {304, Verdict::Unreadable, true, "b", "ask(a) yes ask(a) "}}) {
    NotedCatalogue catalogue({.ClearsEtagIfMissing = true});
    catalogue.verdict = verdict;
    catalogue.canWrite = canWrite;
    catalogue.updater.SetEtag("a");
    catalogue.updater.Update();
    catalogue.Answer(status, etag);
    catalogue.updater.Update();
    EXPECT_EQ(catalogue.steps, steps);
  }
}

TEST(CatalogueUpdater, AnAbortedUpdateFailsOnceAndItsAnswerIsIgnored) {
  NotedCatalogue catalogue({.RemovesSubscribers = true});
  catalogue.updater.Abort();
  catalogue.updater.Update();
  catalogue.updater.Update();
  catalogue.updater.Abort();
  catalogue.Answer(200, "a");
  catalogue.updater.Update();
  catalogue.Answer(200, "b");
  EXPECT_EQ(catalogue.steps, "ask() no ask() write store(b) ");
}

}  // namespace
}  // namespace content
