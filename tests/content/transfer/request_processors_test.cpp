/*
 * Checks the processors that fetch, read and save texts, pictures, sounds, models and bytes, and
 * the components that wrap them for scenes. The combined ones look in the shipped folder, then in
 * the local one, and ask the server last, saving what it sends. Each test prepares these places,
 * runs a processor to its end and looks at the result, the request count and the saved file.
 * Others cover damaged content, cancelling, time limits and bearer tokens.
 */
#include "content/transfer/request_processors.h"

#include "content/transfer/request_processor_components.h"
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "tests/content/content_test.h"
#include "utilities/data/exceptions.h"

namespace {

struct RequestProcessors : ContentTest {
  std::string Text(const std::string& path) {
    return Await(GetTextFromUrlOrPathAndSaveProcessor(At(path)).ProcessRequest({}));
  }
  TexturePointer Picture(const std::string& path) {
    return Await(GetImgFromUrlOrPathAndSaveProcessor(At(path)).ProcessRequest({}));
  }
  // Wraps a fixed text in a component, because the scene components take their paths from a
  // container and not as strings.
  static IPathContainer PathOf(const std::string& text) {
    auto& holder = Add<SetGetPath>();
    holder.path = text;
    return &holder;
  }
  static bool IsCached(const std::string& path) {
    return Files::Exists(folders.persistent + "/" + path);
  }
};

}  // namespace

TEST_F(RequestProcessors, TheShippedCopyComesBeforeTheLocalOneAndThatBeforeTheServer) {
  // A null pointer means that the file is not there, an empty string that it is there without
  // content; the two are treated differently.
  struct Case {
    const char *name, *shipped, *local, *served, *result;
    int requests;
    bool isCachedAfterwards;
  };
  const char* none = nullptr;
  // Text read from a file comes back with plain line breaks and one at its end, so "a\r\nb\r\n"
  // gives "a\nb\n", while a served text is returned as it came. An empty shipped file is passed
  // over, but an empty local one is a valid answer and keeps the server out of it.
  for (const Case& test : {
           Case{"shipped", "shipped", none, "served", "shipped\n", 0, false},
           Case{"emptyShipped", "", "local", "served", "local\n", 0, true},
           Case{"local", none, "a\r\nb\r\n", "served", "a\nb\n", 0, true},
           Case{"emptyLocal", none, "", "served", "", 0, true},
           Case{"served", none, none, "served", "served", 1, true},
           Case{"blank", none, none, " \n", " \n", 2, false},
       }) {
    SCOPED_TRACE(test.name);
    const auto place = At(test.name);
    if (test.shipped) Files::Write(place.streamingPath, test.shipped);
    if (test.local) Files::Write(place.localPath, test.local);
    Serve(test.name, {.body = test.served});
    EXPECT_EQ(Text(test.name), test.result);
    // The second run shows whether the first one was saved. "served" stays at 1 request, but the
    // blank answer is never saved and is asked for twice.
    Text(test.name);
    EXPECT_EQ(requests[test.name], test.requests);
    EXPECT_EQ(IsCached(test.name), test.isCachedAfterwards);
  }
  EXPECT_EQ(Await(GetTextFromUrlOrPathAndSaveProcessor("", "").ProcessRequest({})), "");
}

TEST_F(RequestProcessors, FailuresSayWhatIsWrongAndLeaveNothingInTheCache) {
  EXPECT_THROW(Text("missing"), UrlDestinationNotFound);
  // Pictures and models report a failure as null, texts and sounds as an exception. A caller has
  // to handle both ways.
  EXPECT_EQ(Picture("missing"), nullptr);
  Serve("broken", {.status = 500});
  EXPECT_THROW(Text("broken"), HTTPErrorException);
  Serve("damaged", {.body = "<html>Please sign in</html>"});
  EXPECT_EQ(Picture("damaged"), nullptr);
  EXPECT_THROW(Await(GetAudioFromUrlOrPathAndSaveProcessor(At("damaged")).ProcessRequest({})),
               NetworkErrorException);
  EXPECT_EQ(Await(GetAssetBundleFormUrlOrPathAndSaveProcessor(At("damaged")).ProcessRequest({})),
            nullptr);
  // Set only now, since the cases above need the server to be reachable.
  reachability = [] { return Reachability::None; };
  EXPECT_THROW(Text("offline"), NoInternetConnectionException);
  for (const auto* path : {"missing", "broken", "damaged", "offline"}) EXPECT_FALSE(IsCached(path));
}

TEST_F(RequestProcessors, AWebPageIsNoTextAndNotEvenOneThatIsInTheCache) {
  // The second page hides its doctype behind a line break and a comment and writes it in capitals,
  // so looking at the first characters for "<html" would not be enough.
  for (const std::string page : {"<html>Please sign in</html>", "\n<!-- 1 -->\n<!DOCTYPE HTML>"}) {
    Files::Write(At("text").localPath, page);
    Serve("text", {.body = page});
    EXPECT_THROW(Text("text"), HTTPErrorException);
    // The saved page is not accepted as a text, which is why the server is asked, but it is only
    // overwritten once a usable answer arrives.
    EXPECT_EQ(Files::ReadText(At("text").localPath), page) << "there is nothing better yet";
  }
  Files::Write(At("other").localPath, "<html>Please sign in</html>");
  Serve("other", {.body = "other"});
  EXPECT_EQ(Text("other"), "other");
  EXPECT_EQ(Files::ReadText(At("other").localPath), "other");
}

TEST_F(RequestProcessors, ASaveThatFailsLosesNothingAndLeavesNoEmptyFile) {
  // A file called "folder" stands where the folder is needed, so the save must fail. The text is
  // returned all the same and the failure goes to the log.
  Files::Write(folders.persistent + "/folder", "a file in its place");
  Serve("folder/text", {.body = "text"});
  LogRecorder log;
  EXPECT_EQ(Text("folder/text"), "text");
  EXPECT_TRUE(log.Has("failed to save txt file to disk: "));
  Files::Delete(folders.persistent + "/folder");
  EXPECT_EQ(Text("folder/text"), "text");
  // Nothing was saved the first time, so the second run has to ask again, and now its save
  // succeeds.
  EXPECT_EQ(requests["folder/text"], 2);
  EXPECT_TRUE(IsCached("folder/text"));
}

TEST_F(RequestProcessors, PicturesAreKeptAsPngAndDamagedCopiesAreReplaced) {
  const Texture photo(6, 4);
  Serve("a.jpg", {.body = Pictures::ToJpeg(photo, 90)});
  // This can't be decoded as a picture, so the local copy is passed over and the server is asked.
  Files::Write(At("a.jpg").localPath, "half a pict");
  EXPECT_EQ(Picture("a.jpg")->Width(), 6);
  // The name keeps its .jpg, but the bytes saved are PNG. Code that reads this file must go by the
  // content, not by the extension.
  EXPECT_TRUE(Files::ReadBytes(At("a.jpg").localPath).starts_with("\x89PNG"));
  // Offline, the second picture can only come from the replaced local copy.
  reachability = [] { return Reachability::None; };
  EXPECT_EQ(Picture("a.jpg")->Height(), 4);
  EXPECT_EQ(requests["a.jpg"], 1);
}

TEST_F(RequestProcessors, CancellingEndsADownloadWithinAFrame) {
  // The reply takes five seconds, far longer than the test waits, so the download is surely
  // unfinished when it is cancelled.
  Serve("slow", {.body = std::string(100, 'x'), .seconds = 5});
  CancellationSource source;
  std::vector<float> progress;
  GetBytesFromUrlProcessor processor(server.Address("/app/slow"),
                                     [&](float share) { progress.push_back(share); });
  const auto task = processor.ProcessRequest(source.GetToken());
  while (progress.empty() || progress.back() <= 0) Frame();
  source.Cancel();
  Frame();
  EXPECT_TRUE(task.IsDone());
  // The task is done but holds the cancellation, which comes out when its value is read.
  EXPECT_THROW(task.Value(), OperationCancelled);
  EXPECT_FALSE(IsHttpBusy());
  // A sound is simply not there, and nobody is asked for it.
  EXPECT_EQ(
      Await(GetAudioFromUrlOrPathAndSaveProcessor(At("slow")).ProcessRequest(source.GetToken())),
      nullptr);
  // The one request is the cancelled download; the sound was given a cancelled token and never got
  // to the server.
  EXPECT_EQ(requests["slow"], 1);
}

TEST_F(RequestProcessors, FormsCarryTheBearerAndEndAtTheirLimit) {
  std::map<std::string, std::string> headers, fields;
  server.Answer("/api", [&](const TestServer::Request& request) {
    headers = request.headers;
    fields = request.fields;
    // The fields are stored first, because the delay depends on the action of this very request.
    return TestServer::Reply{.body = "{}", .seconds = fields["action"] == "slow" ? 5.0 : 0.0};
  });
  HttpForm form;
  form.AddField("action", "login");
  // "www." goes from every place in the address.
  GetTextFromUrlWithFormProcessor login(server.Address("/www.api"), form);
  EXPECT_EQ(Await(login.ProcessRequest({})), "{}");
  EXPECT_FALSE(headers.contains("authorization"));
  EXPECT_EQ(fields["action"], "login");
  Await(login.ProcessRequest({}, "secret"));
  EXPECT_EQ(headers["authorization"], "Bearer secret");

  // The form is changed before the second processor is made from it, so that the server now holds
  // its answer back for five seconds.
  form.parts.front().value = "slow";
  GetTextFromUrlWithFormProcessor slow(server.Address("/api"), form);
  try {
    // A number as second argument is a limit in milliseconds, while the string above was the token
    // of the bearer.
    Await(slow.ProcessRequest({}, 60));
    FAIL();
  } catch (const TimedOut& error) {
    EXPECT_STREQ(error.what(), "Request timed out after 60 ms.");
  }
  EXPECT_THROW(Await(slow.ProcessRequest({}, 1)), TimedOut) << "the limit stays";
}

TEST_F(RequestProcessors, FilesAreOnlyReplacedOnRequest) {
  // Neither folder exists yet; the save has to create both.
  const auto path = scratch / "new/folder/file.txt";
  EXPECT_TRUE(Await(SaveTextToFilePathProcessor(path, "old", false).ProcessRequest({})));
  // Without leave to replace, an existing file makes the save return false and keeps its content.
  // An empty path returns false even with that leave.
  EXPECT_FALSE(Await(SaveTextToFilePathProcessor(path, "new", false).ProcessRequest({})));
  EXPECT_FALSE(Await(SaveBytesToFilePathProcessor("", "new", true).ProcessRequest({})));
  EXPECT_EQ(Files::ReadText(path), "old");
  EXPECT_EQ(Await(GetTextFromPathProcessor(path).ProcessRequest({})), "old\n");
  EXPECT_THROW(Await(GetTextFromPathProcessor(scratch / "none").ProcessRequest({})), FileNotFound);
}

TEST_F(RequestProcessors, AComponentAsksAgainOnlyForAnotherPath) {
  auto& twin = Add<GetTextFromUrlOrPathAndSaveProcessor_Mono>();
  auto& address = Add<SetGetPath>();
  twin.globlPath = &address;
  Serve("one", {.body = "1"});
  Serve("two", {.body = "2"});
  const auto get = [&](const std::string& path) {
    address.path = server.Address("/app/" + path);
    return Await(twin.ProcessRequest({}));
  };
  // Only the latest path is remembered. The repeated "one" is reused, "two" takes its place, and
  // "one" must then be fetched anew: two requests for three uses.
  twin.resuseResultIfSamePath = true;
  EXPECT_EQ(get("one") + get("one") + get("two") + get("one"), "1121");
  EXPECT_EQ(requests["one"], 2);
}

TEST_F(RequestProcessors, ComponentsFetchSaveAndReadAText) {
  struct Text : Component, virtual IGetableValue<std::string> {
    std::string GetValue() override { return value; }
    std::string value;
  };
  Serve("qi", {.body = "qi"});
  auto& text = Add<Text>();
  auto& fetch = Add<GetTextFromUrlProcessor_Mono>();
  auto& save = Add<SaveTextToPathProcessor_Mono>();
  auto& read = Add<GetTextFromPathProcessor_Mono>();
  fetch.gotPathContainer = PathOf(At("qi").serverPath);
  save.gotPathContainer = read.gotPathContainer = PathOf(At("qi").localPath);
  save.getableStringValueToSaveContainer = &text;
  // Nothing has been saved so far, so reading fails and proves that the later success comes from
  // the save.
  EXPECT_THROW(Await(read.ProcessRequest({})), FileNotFound);
  // The fetched text is put into the value by hand; the saving component reads it from there when
  // it runs.
  text.value = Await(fetch.ProcessRequest({}));
  EXPECT_TRUE(Await(save.ProcessRequest({})));
  EXPECT_EQ(Await(read.ProcessRequest({})), "qi\n");
}

TEST_F(RequestProcessors, OneComponentKeepsItsPictureWhereTheAddressSaysAndTheOtherDoesNot) {
  Serve("b.png", {.body = Pictures::ToPng(Texture(6, 4))});
  auto& plain = Add<GetImgFromUrlProcessor_Mono>();
  auto& keeping = Add<GetImgFromUrlOrPathAndSaveProcssor_Mono>();
  plain.gotPath = keeping.globalPath = PathOf(At("b.png").serverPath);
  // The component is given only a server address. With this flag it derives the local place from
  // it by exchanging the server part for the persistent folder.
  keeping.replaceServerPartByLocalStorage = true;
  EXPECT_EQ(Await(plain.ProcessRequest({}))->Width(), 6);
  EXPECT_FALSE(IsCached("b.png"));
  for (int run = 0; run < 2; ++run) EXPECT_EQ(Await(keeping.ProcessRequest({}))->Width(), 6);
  EXPECT_TRUE(IsCached("b.png"));
  // One request comes from the plain component and one from the first run of the other, whose
  // second run uses the saved copy.
  EXPECT_EQ(requests["b.png"], 2);
}

TEST_F(RequestProcessors, TheTokenOfABearerStaysForLaterRuns) {
  // The server sends back the header it received, so the body shows what the processor sent. The
  // third run passes no token and still sends the one from the second.
  server.Answer("/who", [](TestServer::Request request) {
    return TestServer::Reply{.body = request.headers["authorization"]};
  });
  GetTextFromUrlProcessor processor(server.Address("/who"));
  EXPECT_EQ(Await(processor.ProcessRequest({})), "");
  EXPECT_EQ(Await(processor.ProcessRequest({}, "mei")), "Bearer mei");
  EXPECT_EQ(Await(processor.ProcessRequest({})), "Bearer mei");
}

TEST_F(RequestProcessors, TextsComeByTheirCategory) {
  auto& texts = Add<GetCategorizedTextFromUrlOrPathAndSaveProcessor_Mono>();
  Serve("far.txt", {.body = "far"});
  Files::Write(scratch / "near.txt", "near");
  Files::Write(scratch / "empty.txt", "");
  const auto local = PathOf(scratch.path);
  // Each entry has a category, a local folder, a server address that may be missing, and a file
  // name. The first two can only be found on disk, the third only on the server.
  texts.searchableFilesToUse = {{"Near", local, {}, PathOf("near.txt")},
                                {"Empty", local, {}, PathOf("empty.txt")},
                                {"Far", local, PathOf(server.Address("/app")), PathOf("far.txt")}};
  const auto result = Await(texts.ProcessRequest({}));
  // The category with the empty file is left out, and the others keep the order of the entries.
  EXPECT_EQ(result->GetAllCategories(), (std::vector<std::string>{"Near", "Far"}));
  EXPECT_EQ(result->GetAssociatedCategoryItem("Far"), "far");
  // A text that came from the server is also saved in the entry's local folder under the same
  // name.
  EXPECT_EQ(Files::ReadText(scratch / "far.txt"), "far");
}
