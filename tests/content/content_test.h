/*
 * Gives a test a scratch folder, a local server and the global settings that make the app look for
 * its content in them. SetUp points the folders and the server address there, Serve puts a reply
 * under /app, and At names one file in all three places. By filling only some places and reading
 * the request counts, a test can tell where an answer came from.
 */
#pragma once
#include <chrono>
#include <map>
#include <thread>

#include "content/transfer/shipped_files.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "kit/values/path_manager.h"
#include "tests/support/frames.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"
#include "tests/support/test_server.h"

// An app with folders of its own and a server that has the files given to Serve.
struct ContentTest : KitTest {
  void SetUp() override {
    ResetSystem();
    folders = Folders::Below(scratch.path);
    folders.shipped = scratch / "shipped";
    reachability = [] { return Reachability::LocalNetwork; };
    paths = &AddManager<PathManager>();
    paths->appServerPath = server.Address("/app");
    AddManager<StreamingAssetFilesManager>();
  }

  // The sleep lets real time pass along with the two milliseconds that the frame is given, so a
  // loop of frames can wait for the server.
  static void Frame() {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    StepFrames(1, 0.002);
  }

  void Serve(const std::string& path, TestServer::Reply reply) {
    server.Answer("/app/" + path, [this, path, reply](const auto&) {
      ++requests[path];
      return reply;
    });
  }
  // The three places of one file.
  UniversalPath At(const std::string& path) const {
    return {server.Address("/app/" + path), folders.persistent + "/" + path,
            folders.shipped + "/" + path};
  }

  ScratchFolder scratch;
  TestServer server;
  std::map<std::string, int> requests;
  PathManager* paths = nullptr;
};
