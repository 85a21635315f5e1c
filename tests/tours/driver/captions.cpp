// The step that stands in for the script of a recording.
#include "developer/captions.h"

#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// Shows a text in a bubble, with a silent clip in place of a voice if "seconds" is given; else the
// clip stays null.
void Caption(Tour& tour, const YAML::Node& node) {
  const SceneObject& bubble = Need(node["in"].as<std::string>());
  const auto text = node["text"].as<std::string>();
  Ref<SoundClip> clip;
  if (node["seconds"]) {
    constexpr int rate = 8000;
    // One sample for each tick of the rate: 1.5 seconds make 12000.
    const std::vector<float> silence(static_cast<size_t>(node["seconds"].as<double>() * rate));
    const auto voice = std::make_shared<SoundClip>(text, silence, 1, rate);
    Assets::Put("voice:" + text, voice);
    clip = voice.get();
  }
  if (auto* question = bubble.Get<QuestionBubble>()) {
    question->SetTexbubble(text, clip).Forget();
  } else if (auto* answer = bubble.Get<AnswerBubble>()) {
    answer->SetTexbubble({text}, clip).Forget();
  } else {
    const bool stays = node["stays"].as<bool>(false);
    // What is neither question nor answer has to be a text bubble. The flag is handed on reversed.
    Ref(bubble.Get<TextBubble>())->SetTexbubble({text, clip}, !stays).Forget();
  }
  tour.Frame();
}

const Steps steps{{"caption", Caption}};

}  // namespace
}  // namespace tours
