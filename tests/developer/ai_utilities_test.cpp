/*
 * Runs the clients for chat and speech services against a test server that gives whatever reply
 * the test has set and keeps the latest request in asked. Addresses and keys come from a
 * deployment file that the fixture writes, so a change of settings takes effect after another
 * Deploy. The tests compare whole request bodies and check how each kind of failure reaches the
 * caller.
 */
#include "developer/ai_utilities.h"

#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "tests/support/frames.h"
#include "tests/support/scratch_folder.h"
#include "tests/support/test_server.h"
#include "utilities/data/json.h"
#include "utilities/system/deployment.h"

namespace {

using namespace AIUtilities;
using enum TextAiToUse;

struct AiClients : testing::Test {
  AiClients() {
    for (const std::string path : {"/chatGpt", "/deepSeek", "/grok", "/elevenLabs/mei/stream"}) {
      server.Answer(path, [this](const TestServer::Request& request) {
        asked = request;
        return reply;
      });
    }
    for (const std::string name : {"chatGpt", "deepSeek", "grok", "elevenLabs"}) {
      settings[name + "Address"] = server.Address("/" + name);
      settings[name + "ApiKey"] = "secret-" + name;
    }
    // The voice and "/stream" are appended to this address, giving "/elevenLabs/mei/stream" for
    // the voice "mei".
    settings["elevenLabsAddress"] += "/";
    deploymentFile = scratch / "deployment.json";
    Deploy();
  }
  ~AiClients() override {
    // All keys share this prefix, so one check after each test covers them, including keys that a
    // service repeats in its error text.
    EXPECT_FALSE(log.Has("secret-"));
    deploymentFile.clear();
  }
  void Deploy() const { Files::Write(deploymentFile, WriteJson(settings)); }

  ScratchFolder scratch;
  LogRecorder log;
  std::map<std::string, std::string> settings;
  TestServer::Request asked;
  TestServer::Reply reply{.body = R"({"choices":[{"message":{"content":" Below the knee.\n"}}]})"};
  // Declared last and so destroyed first: its handlers use asked and reply, which have to outlive
  // it.
  TestServer server;
};

TEST_F(AiClients, EachChatServiceGetsItsOwnRequest) {
  // Includes the bracket that closes the messages, so each case adds just what follows them. With
  // an empty system text, no system message is sent.
  const std::string user = R"({"role":"user","content":"Where?"}])";
  const std::tuple<TextAiToUse, std::string, std::string, std::string> cases[] = {
      {chatgpt, "Be brief", "chatGpt",
       R"({"model":"gpt-5.4-mini","messages":[{"role":"system","content":"Be brief"},)" + user +
           "}"},
      {deepseek, "", "deepSeek",
       R"({"model":"deepseek-reasoner","messages":[)" + user + R"(,"stream":false})"},
      {grok, "", "grok",
       R"({"model":"grok-2-latest","messages":[)" + user +
           R"(,"stream":false,"temperature":0.0})"}};
  for (const auto& [service, system, name, body] : cases) {
    EXPECT_EQ(Await(SendToAI(service, "Where?", system)), "Below the knee.");
    EXPECT_EQ(asked.body, body);
    EXPECT_EQ(asked.headers["authorization"], "Bearer secret-" + name);
  }
}

TEST_F(AiClients, AFailedChatEndsInAText) {
  for (const char* body : {"<html>", "{}", R"({"choices":[]})", R"({"choices":[{}]})"}) {
    reply.body = body;
    EXPECT_EQ(Await(SendToChatGPT("Where?", "")), "Response parsing error!") << body;
    EXPECT_EQ(Await(SendToGrok("Where?", "")), "Error parsing response") << body;
  }
  reply = {401, "wrong key secret-deepSeek"};
  EXPECT_TRUE(Await(SendToDeepSeek("Where?", "")).starts_with("Error: "));
  EXPECT_TRUE(log.Has("Response Code: 401"));

  // Cleared so that the empty method at the end proves that neither a missing key nor an unknown
  // service led to a request.
  asked = {};
  settings.erase("grokApiKey");
  Deploy();
  EXPECT_EQ(Await(SendToGrok("Where?", "")), "API Key Missing!");
  EXPECT_EQ(Await(SendToAI(static_cast<TextAiToUse>(7), "Where?", "")), "API NOT FOUND");
  EXPECT_EQ(asked.method, "");
}

TEST_F(AiClients, SpeechComesAsItIsSentOrNotAtAll) {
  // The length is given because the zero byte would otherwise end the string after one character.
  reply.body = std::string("\xFF\0\x01", 3);
  EXPECT_EQ(Await(SendToVoiceAI(VoiceAIToUse::elevenlabs, "Qi", "mei", 1.1f)), reply.body);
  EXPECT_EQ(asked.body,
            R"({"text":"Qi","model_id":"eleven_multilingual_v2","voice_settings":{"stability":0.5,)"
            R"("similarity_boost":0.8,"style":0.0,"use_speaker_boost":true,"speed":1.1}})");
  EXPECT_EQ(asked.headers["xi-api-key"], "secret-elevenLabs");

  reply = {401, "secret-elevenLabs is wrong"};
  EXPECT_FALSE(Await(GetSpeechAudio("Qi", "mei", 1)));
  EXPECT_TRUE(log.Has("Failed to get audio. Status: 401"));
  // A refused request gives no audio, while an address that is empty or can't be reached throws.
  for (const char* address : {"http://127.0.0.1:1/", ""}) {
    settings["elevenLabsAddress"] = address;
    Deploy();
    EXPECT_THROW(Await(GetSpeechAudio("Qi", "mei", 1)), Error);
  }
}

}  // namespace
