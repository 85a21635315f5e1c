#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "engine/core/task.h"
#include "utilities/data/record.h"

enum class TextAiToUse { chatgpt, deepseek, grok };
ENUMERATORS(TextAiToUse, "chatgpt", "deepseek", "grok");
enum class VoiceAIToUse { elevenlabs };

// Clients of outside services that write and speak the texts of recordings. Each has two deployment
// settings, such as chatGptAddress and chatGptApiKey; the others begin with deepSeek, grok and
// elevenLabs.
namespace AIUtilities {

// These never fail: in the place of a reply they give "API Key Missing!", "Error: " with a reason,
// or the text of their reader.
Task<std::string> SendToAI(TextAiToUse aiToUse, std::string message, std::string systemMessage);
Task<std::string> SendToChatGPT(std::string message, std::string systemMessage);
Task<std::string> SendToDeepSeek(std::string message, std::string systemMessage);
Task<std::string> SendToGrok(std::string message, std::string systemMessage);

// The first choice of a reply, or a fixed text if there is none.
std::string ExtractResponseText(const std::string& json);
std::string ExtractResponseTextDeepSeek(const std::string& json);
std::string ExtractResponseTextXAI(const std::string& json);

// The sound as the service sends it; nothing if it refuses. They throw if it can't be reached.
using Speech = std::optional<std::string>;
Task<Speech> SendToVoiceAI(VoiceAIToUse aiToUse, std::string message, std::string voiceId,
                           float speed);
Task<Speech> GetSpeechAudio(std::string text, std::string voiceId, float speed);

struct Message {
  std::string role;
  std::optional<std::string> content;
  RECORD(Message, role, content)
};
struct Choice {
  Message message;
  RECORD(Choice, message)
};
struct ChatGPTResponse {
  std::vector<Choice> choices;
  RECORD(ChatGPTResponse, choices)
};
struct OpenAIRequest {
  std::string model = "gpt-5.4-mini";
  std::vector<Message> messages;
  RECORD(OpenAIRequest, model, messages)
};

// The other two answer in the same form.
namespace DeepSeek {
using Response = ChatGPTResponse;
struct Request {
  std::string model = "deepseek-reasoner";
  std::vector<Message> messages;
  bool stream = false;
  RECORD(Request, model, messages, stream)
};
}  // namespace DeepSeek
namespace XAI {
using Response = ChatGPTResponse;
struct Request {
  std::string model = "grok-2-latest";
  std::vector<Message> messages;
  bool stream = false;
  double temperature = 0;
  RECORD(Request, model, messages, stream, temperature)
};
}  // namespace XAI

}  // namespace AIUtilities
