/*
 * Sends a message to a chat or voice service and returns the answer. The chat services share one
 * path: a payload in the service's own record type, a post with key and address from the
 * deployment settings, then a reader that picks the first choice. Chat failures come back as text
 * in place of an answer, so a caller can't tell them apart by type. Speech instead gives nullopt
 * for a protocol error and throws for a malformed address or other failed requests.
 */
#include "developer/ai_utilities.h"

#include <fmt/format.h>

#include "developer/secrets.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/http.h"
#include "utilities/data/json.h"
#include "utilities/system/deployment.h"

namespace AIUtilities {
namespace {

using developer::WithoutKey;

struct ChatService {
  std::string name, maker;
  std::string settings;  // how the names of its two settings begin
  std::string (*read)(const std::string& json);
  bool logsStatus = true;
};

// Request needs a list of messages made of role and content. The system message goes before the
// user's and is left out if empty.
template <class Request>
std::string Payload(const std::string& message, const std::string& systemMessage) {
  Request request;
  if (!systemMessage.empty()) request.messages.push_back({"system", systemMessage});
  request.messages.push_back({"user", message});
  return WriteJson(request);
}

// Takes its arguments by value, since the SendTo functions return the task without awaiting it and
// their temporaries are gone by the time it resumes.
Task<std::string> Chat(ChatService service, std::string payload) {
  // The settings name "chatGpt" gives "chatGptApiKey" here and "chatGptAddress" below. An empty
  // key ends the call before any request.
  const std::string key = DeploymentSetting(service.settings + "ApiKey");
  if (key.empty()) {
    Log::Error(service.maker + " API Key is missing! Set it in AIUtilities");
    co_return "API Key Missing!";
  }
  Log::Info("Final JSON Payload: " + WithoutKey(payload, key));
  auto request = HttpRequest::Post(DeploymentSetting(service.settings + "Address"), payload,
                                   "application/json");
  request.SetHeader("Authorization", "Bearer " + key);
  co_await request.Send();

  // The reader gets this form of the body too, not just the log.
  const std::string body = WithoutKey(request.Body(), key);
  if (request.Outcome() == HttpOutcome::Success) {
    Log::Info(service.name + " Response: " + body);
    co_return service.read(body);
  }
  // With logsStatus off, the body stands in for the error text and the two lines below are
  // skipped.
  Log::Error(service.name + " API Error: " + (service.logsStatus ? request.ErrorText() : body));
  if (service.logsStatus) {
    Log::Error(fmt::format("Response Code: {}", request.Status()));
    Log::Error("Response Text: " + body);
  }
  co_return "Error: " + request.ErrorText();
}

template <class Response>
std::optional<std::string> FirstChoice(const std::string& json, const std::string& errorLine) {
  try {
    const auto choices = ReadJson<Response>(json).choices;
    // This throw lands in the catch below, so an answer without a message is logged and returned
    // as nothing, just like broken JSON.
    if (choices.empty() || !choices[0].message.content) throw InvalidData("it holds no message");
    return Trim(*choices[0].message.content);
  } catch (const std::exception& error) {
    Log::Error(errorLine + error.what());
    return {};
  }
}

// Doubles, since a float would be written widened: 0.800000011920929.
struct VoiceSettings {
  double stability = 0.5, similarity_boost = 0.8, style = 0;
  bool use_speaker_boost = true;
  double speed = 1;
  RECORD(VoiceSettings, stability, similarity_boost, style, use_speaker_boost, speed)
};
struct SpeechRequest {
  std::string text, model_id = "eleven_multilingual_v2";
  VoiceSettings voice_settings;
  RECORD(SpeechRequest, text, model_id, voice_settings)
};

// Goes through the shortest text that names the float: 1.1f becomes "1.1" and is read as 1.1,
// where a plain conversion would give 1.10000002384.
double WithSameDigits(float value) { return ReadJson<double>(fmt::format("{}", value)); }

}  // namespace

Task<std::string> SendToAI(TextAiToUse aiToUse, std::string message, std::string systemMessage) {
  switch (aiToUse) {
    case TextAiToUse::chatgpt:
      co_return co_await SendToChatGPT(message, systemMessage);
    case TextAiToUse::deepseek:
      co_return co_await SendToDeepSeek(message, systemMessage);
    case TextAiToUse::grok:
      co_return co_await SendToGrok(message, systemMessage);
  }
  // Reached only by a value that none of the cases names.
  co_return "API NOT FOUND";
}

Task<std::string> SendToChatGPT(std::string message, std::string systemMessage) {
  return Chat({"ChatGPT", "OpenAI", "chatGpt", ExtractResponseText, false},
              Payload<OpenAIRequest>(message, systemMessage));
}
Task<std::string> SendToDeepSeek(std::string message, std::string systemMessage) {
  return Chat({"DeepSeek", "DeepSeek", "deepSeek", ExtractResponseTextDeepSeek},
              Payload<DeepSeek::Request>(message, systemMessage));
}
Task<std::string> SendToGrok(std::string message, std::string systemMessage) {
  return Chat({"Grok", "xAI", "grok", ExtractResponseTextXAI},
              Payload<XAI::Request>(message, systemMessage));
}

// Logs the extracted text, unlike the two readers below, and replaces a failed read with a fixed
// message.
std::string ExtractResponseText(const std::string& json) {
  const auto text = FirstChoice<ChatGPTResponse>(json, "Failed to parse ChatGPT response! Error: ");
  if (text) Log::Info("Extracted Inner JSON: " + *text);
  return text.value_or("Response parsing error!");
}
std::string ExtractResponseTextDeepSeek(const std::string& json) {
  return FirstChoice<DeepSeek::Response>(json, "Error parsing DeepSeek response: ")
      .value_or("Error parsing response");
}
std::string ExtractResponseTextXAI(const std::string& json) {
  return FirstChoice<XAI::Response>(json, "Error parsing Grok response: ")
      .value_or("Error parsing response");
}

Task<Speech> SendToVoiceAI(VoiceAIToUse aiToUse, std::string message, std::string voiceId,
                           float speed) {
  // Another service gives nullopt without a request, the same result as a protocol error.
  if (aiToUse != VoiceAIToUse::elevenlabs) co_return std::nullopt;
  co_return co_await GetSpeechAudio(message, voiceId, speed);
}

Task<Speech> GetSpeechAudio(std::string text, std::string voiceId, float speed) {
  const std::string address = DeploymentSetting("elevenLabsAddress");
  const std::string key = DeploymentSetting("elevenLabsApiKey");
  // Else the voice's id would be taken for the host, and be sent the key.
  if (!IsWebAddress(address)) throw MalformedAddress("elevenLabsAddress is no web address");
  const SpeechRequest body{.text = text, .voice_settings = {.speed = WithSameDigits(speed)}};
  // The id follows the address directly, so the setting has to bring its own closing slash.
  // Escaping is there to keep the id from changing the path.
  auto request = HttpRequest::Post(address + EscapeForAddress(voiceId) + "/stream", WriteJson(body),
                                   "application/json");
  request.SetHeader("Accept", "application/json");
  request.SetHeader("xi-api-key", key);
  co_await request.Send();

  if (request.Outcome() == HttpOutcome::Success) co_return request.Body();
  // Only an error answered by the server goes on to the log and nullopt; a request that failed
  // otherwise throws.
  if (request.Outcome() != HttpOutcome::ProtocolError) throw Error(request.ErrorText());
  Log::Error(fmt::format("Failed to get audio. Status: {}, Error: {}", request.Status(),
                         WithoutKey(request.Body(), key)));
  co_return std::nullopt;
}

}  // namespace AIUtilities
