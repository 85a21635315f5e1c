#pragma once
#include <string>
#include <vector>

#include "body/widgets/selection_page.h"
#include "content/transfer/requests.h"
#include "interface/media/download_galleries.h"
#include "interface/players/video_gallery.h"
#include "interface/texts/bullet_lists.h"
#include "interface/texts/text_links.h"

// The pages that are cut out of the text of a point or a meridian. Everything that a page needs is
// fetched first and then shown at once, so that it never mixes two parts.

// What each page takes from the text.
struct PointIntroductionData {
  explicit PointIntroductionData(const std::string& textblockContents);
  std::string nameDescriptionText, introductionText, alternativeNamingText;
};
struct PointLocationData {
  PointLocationData() = default;
  explicit PointLocationData(const std::string& textblockContents);
  std::string locationIntroduction;
  std::vector<std::string> locationNotes;
};
struct PointTechniqueData {
  explicit PointTechniqueData(const std::string& fileContent);
  std::vector<std::string> needlingTechniques;
  std::string needlingTract, needlingTargetStructure, needlingWarning, needlingNote;
  std::string moxibustionCones, moxibustionSticks, moxibustionAlternatively, moxibustionNote;
  std::string moxibustionWarning;
};
struct MeridianChannelData {
  explicit MeridianChannelData(const std::string& textblockContents);
  std::string flowText;
};
struct MeridianIntroductionData {
  explicit MeridianIntroductionData(const std::string& textblockContents);
  std::string introductionText, featuresText, functionsText;
};

class MainTextPage : public SelectionObjectDataPageDisplayer {
 protected:
  using Pictures = FilePointers<GlobalImageFilePointer>;
  Task<PageDataRequestStatus> DiplayData(PointerList data, CancellationToken localToken) override;
  virtual void Show(const std::string& text, const SelectionObjectFilePointerList& files) = 0;

  bool blanksAreText = false;  // then such a page still shows its pictures
  // Pictures and videos that belong to no part, from these folders.
  std::string referencesFolder, referenceVideosFolder;
  Pictures references;
  FilePointers<GlobalVideoFilePointer> referenceVideos;

  // A picture's surroundings are there only with it.
  static void ShowPictures(const Ref<ImageDownloadGallery>& gallery, Pictures pictures);
};

// Shows the first video of the part, if it has any.
class VideoTextPage : public MainTextPage {
 public:
  FIELDS(MainTextPage, videoPlayerShowHide, mainVideoPlayer_1)
  Ref<SceneObject> videoPlayerShowHide;
  Ref<VideoControllerSetup_simple> mainVideoPlayer_1;

 protected:
  void ShowVideo(const SelectionObjectFilePointerList& files) const;
};

// The names of the part, as they are written and spoken, and what is said about it.
class IntroductionPage : public MainTextPage {
 public:
  FIELDS(MainTextPage, pinyinLabel, englishLabel, chineseSymbolLabel, pinyinAudioDownloadSetup,
         introductionSegmentDisplayer)
  Ref<Label> pinyinLabel, englishLabel, chineseSymbolLabel;
  Ref<AudioDownloadSetup> pinyinAudioDownloadSetup;
  Ref<LabelSegmentDisplayer> introductionSegmentDisplayer;

 protected:
  void Show(const std::string& text, const SelectionObjectFilePointerList& files) override;
  virtual void ShowTexts(const std::string& text) = 0;
};

class DisplayPointIntroductionData : public IntroductionPage {
 public:
  FIELDS(IntroductionPage, descriptionLabel, alternativeNamingSegmentDisplayer,
         noAlternativeNamingFound)
  Ref<Label> descriptionLabel;  // its parent is there only with a text
  Ref<LabelSegmentDisplayer> alternativeNamingSegmentDisplayer;
  Ref<SceneObject> noAlternativeNamingFound;

 protected:
  void ShowTexts(const std::string& text) override;
};

class DisplayPointLocationData : public MainTextPage {
 public:
  DisplayPointLocationData() {
    blanksAreText = true;
    referencesFolder = "location_images_references";
  }
  FIELDS(MainTextPage, locationSegmentDisplayer, locationNotesListSegmentDisplayer,
         locationImageGallery, locationReferencesImageGallery, modelsRequest)
  Ref<LabelSegmentDisplayer> locationSegmentDisplayer;
  Ref<LabelSegmentListDisplayer> locationNotesListSegmentDisplayer;
  Ref<ImageDownloadGallery> locationImageGallery, locationReferencesImageGallery;
  IDataRequestContainer modelsRequest;

  PointLocationData pointLocationData;  // what it shows

 protected:
  void Show(const std::string& text, const SelectionObjectFilePointerList& files) override;
};

class DisplayPointTechniqueData : public VideoTextPage {
 public:
  DisplayPointTechniqueData() {
    blanksAreText = true;
    referencesFolder = "needling_images_references";
    referenceVideosFolder = "needling_videos_references";
  }
  FIELDS(VideoTextPage, needlingTechniquesBulletPointListDisplayer, needlingTractSegmentDisplayer,
         needlingTargetStructureSegmentDisplayer, needlingWarningSegmentDisplayer,
         needlingNoteSegmentDisplayer, moxibustionConesSegmentDisplayer,
         moxibustionSticksSegmentDisplayer, alternativelySegmentDisplayer,
         moxibustionNoteSegmentDisplayer, moxibustionWarningSegmentDisplayer,
         noMoxibustionInfoFound, referenceImagesGallery, referenceVideosGallery)
  Ref<SimpleBulletPointListDisplayer> needlingTechniquesBulletPointListDisplayer;
  Ref<LabelSegmentDisplayer> needlingTractSegmentDisplayer, needlingTargetStructureSegmentDisplayer;
  Ref<LabelSegmentDisplayer> needlingWarningSegmentDisplayer, needlingNoteSegmentDisplayer;
  Ref<LabelSegmentDisplayer> moxibustionConesSegmentDisplayer, moxibustionSticksSegmentDisplayer;
  Ref<LabelSegmentDisplayer> alternativelySegmentDisplayer;
  Ref<LabelSegmentDisplayer> moxibustionNoteSegmentDisplayer, moxibustionWarningSegmentDisplayer;
  Ref<SceneObject> noMoxibustionInfoFound;
  Ref<ImageDownloadGallery> referenceImagesGallery;
  Ref<VideoPlayerGallery> referenceVideosGallery;  // its parent is there only with a video

 protected:
  void Show(const std::string& text, const SelectionObjectFilePointerList& files) override;
};

class DispalyMeridianIntroductionData : public IntroductionPage {
 public:
  FIELDS(IntroductionPage, functionsSegmentDisplayer, featuresSegmentDisplayer)
  Ref<SimpleBulletPointListDisplayer> functionsSegmentDisplayer, featuresSegmentDisplayer;

 protected:
  void ShowTexts(const std::string& text) override;
};

// The course of a meridian, with a video, and a picture that opens all of them.
class DisplayMeridianChannelData : public VideoTextPage {
 public:
  FIELDS(VideoTextPage, flowTextDisplayer, imageDownloadSetup, imgGallery, mediaArea)
  Ref<LabelSegmentDisplayer> flowTextDisplayer;
  Ref<ImageDownloadSetup> imageDownloadSetup;
  Ref<StepableGlobalImageFilePointerGallery> imgGallery;
  Ref<SceneObject> mediaArea;

  void OnClickImage(ImageDownloadSetup* clickedImg);
  void OnCreate() override;

 protected:
  Task<PageDataRequestStatus> DiplayData(PointerList data, CancellationToken localToken) override {
    data_ = data;
    return MainTextPage::DiplayData(std::move(data), std::move(localToken));
  }
  void Show(const std::string& text, const SelectionObjectFilePointerList& files) override;

 private:
  PointerList data_;
};
