/*
 * Declares components that hold values and no behaviour. CaptionRecording has what both kinds of
 * recording share: a bubble, the overlays and sounds, a file name, and the choice of text service
 * and voice. One derived type adds a single selection object with the style and timing of its
 * rotation and sequence, the other a list that pairs selection objects with their captions.
 */
#pragma once
#include <string>
#include <vector>

#include "body/selection/selection_object.h"
#include "developer/ai_utilities.h"
#include "developer/captions.h"
#include "engine/core/curve.h"
#include "utilities/system/deployment.h"

// The settings of scripted recordings. They are kept for the script that plays one; the app itself
// reads none of them.

enum class RotationStyle { off, ramped, syncRamped, constant };
// The names stand in the order of the enumerators.
ENUMERATORS(RotationStyle, "off", "ramped", "syncRamped", "constant");
enum class SequenceStyle { off, synced, timed };
ENUMERATORS(SequenceStyle, "off", "synced", "timed");

class CaptionRecording : public Component {
 public:
  FIELDS(Component, textBubble, recordVideos, filename, aiToUse, voiceID)
  Ref<TextBubble> textBubble;
  Ref<RecordVideos> recordVideos;
  std::string filename = "main.txt";
  TextAiToUse aiToUse = TextAiToUse::chatgpt;
  // Read from the deployment settings each time a component is constructed.
  std::string voiceID = DeploymentSetting("elevenLabsVoiceId");

 protected:
  // Returned by value, so each component starts with a list of its own that can be changed without
  // touching the others.
  static std::vector<std::string> UsualOptions() {
    return {"fadeOthers", "relevant", "color", "hideOthers", ""};
  }
};

// Of one part of the body.
class RecordTextBubbleVideos : public CaptionRecording {
 public:
  // The member SequenceStyle bears the name of its type and hides it within the class, which is
  // why the type is written with a leading "::" below.
  FIELDS(CaptionRecording, selectionObject, rotationStyle, progressCurve, useRampedRotation,
         rotationTimedDelay, sequenceTimedDelay, sequence, SequenceStyle, autoLocate)
  Ref<SelectionObject> selectionObject;
  RotationStyle rotationStyle = RotationStyle::syncRamped;
  AnimationCurve progressCurve;
  bool useRampedRotation = true;
  // Twelve seconds each.
  float rotationTimedDelay = 12000, sequenceTimedDelay = 12000;  // milliseconds
  std::vector<std::string> sequence = UsualOptions();
  ::SequenceStyle SequenceStyle = ::SequenceStyle::synced;
  bool autoLocate = true;
};

struct TextBubbleLongData {
  Ref<SelectionObject> selectionObject;
  std::vector<TextBubbleData> textBubbleDatas;
  RECORD_FIELDS(selectionObject, textBubbleDatas)
};

// Of several parts, one after the other.
class RecordTextBubbleVideoLong : public CaptionRecording {
 public:
  FIELDS(CaptionRecording, textBubbleLongDatas, selectionNameBubble, optionsToSet, currentSelObj)
  std::vector<TextBubbleLongData> textBubbleLongDatas;
  Ref<TextBubble> selectionNameBubble;
  std::vector<std::string> optionsToSet = UsualOptions();
  Ref<SelectionObject> currentSelObj;
};
