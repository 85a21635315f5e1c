/*
 * Loads the main text of a part of the body, cuts it up by its headings and fills the labels,
 * lists and galleries of a page. MainTextPage::DiplayData finds the text among the file pointers,
 * checks it, loads the reference pictures and videos, and then calls the page's own Show. Show
 * gives the text to a small data type, whose constructor extracts the sections, and hands these to
 * the displayers. An empty section hides its surroundings or brings up a notice on several of the
 * pages. A text that is missing or has no parts ends the load with an exception.
 */
#include "points/text_pages.h"

#include <algorithm>

#include "content/transfer/request_processors.h"
#include "engine/system/files.h"
#include "localization/localization_manager.h"
#include "utilities/data/exceptions.h"
#include "utilities/system/text_blocks.h"
#include "utilities/text/text.h"

using TextBlockUtilities::ExtractSubcategory;

namespace {

// A text that is divided into main blocks, but not into this one, says nothing about it.
std::string MainBlock(const std::string& text, const std::string& name) {
  // Getting the whole text back is taken to mean that the block wasn't found. If the text has
  // "===" it is divided into other blocks, and the result is empty. If it has none, the whole text
  // stands for the block, so needling and moxibustion are then both read from the same text.
  std::string block = TextBlockUtilities::ExtractMainCategory(text, name);
  return block == text && text.find("===") != std::string::npos ? "" : block;
}

std::vector<std::string> BulletsIn(const std::string& text, const std::string& mark) {
  auto lines = TextBlockUtilities::ExtractLines(text);
  for (auto& line : lines) {
    // Takes off one mark at the start, so "- Insert" becomes "Insert"; lines without a mark stay
    // as they are. The size is in bytes, so a "• " in UTF-8, which has four, is removed whole.
    if (line.starts_with(mark)) line.erase(0, mark.size());
  }
  return lines;
}

template <class Displayer, class Content>
void Fill(const Ref<Displayer>& displayer, const Content& content) {
  displayer->Setup(content);
  displayer->Display();
}

// A list is there only with its surroundings, and these only with a list.
void FillBullets(const Ref<SimpleBulletPointListDisplayer>& list,
                 const std::vector<std::string>& lines) {
  list->object->Parent()->SetActive(!lines.empty());
  Fill(list, lines);
}

template <class Pointer>
std::shared_ptr<Pointer> FindPointer(const FilePointers<Pointer>& pointers, const std::string& id) {
  // Null entries are passed over, and the first match wins if an id occurs twice.
  const auto found =
      std::ranges::find_if(pointers, [&](const auto& each) { return each && each->ID == id; });
  return found == pointers.end() ? nullptr : *found;
}

// It was listed, but it is neither here nor on a server.
bool IsLost(const UniversalPath& file) {
  return !file.GotServerPath() && !Files::Exists(file.streamingPath) &&
         !Files::Exists(file.localPath);
}

// The arguments are taken by value, because this coroutine is suspended while it loads and
// references to a caller's temporaries could dangle by then.
template <class Pointer>
Task<FilePointers<Pointer>> LoadReferences(std::string name, Ref<SelectionObject> part,
                                           CancellationToken token) {
  FilePointers<Pointer> pointers;
  if (name.empty()) co_return pointers;
  // They lie beside all parts, whichever is given.
  const std::string folder = PathManager::Get().GetRelativeSelectionObjectPointerListLinkedFilePath(
      part.Get(), SelectionObjectFilesFolder::baseFilesFolder, {}, name);
  const UniversalPath path =
      PathManager::Get().GetAbsoluteSelectionObjectPathFromRelativePathUniversal(folder +
                                                                                 "/index.txt");
  const std::string index =
      co_await GetTextFromUrlOrPathAndSaveProcessor(path).ProcessRequest(token);
  token.ThrowIfCancelled();
  // A blank index is a valid answer, meaning that there are no references, and its copy is kept.
  if (Trim(index).empty()) co_return pointers;
  for (const auto& file : TextBlockUtilities::ExtractAllFileData(index, folder)) {
    pointers.push_back(
        std::make_shared<Pointer>(file.id, file.relativeMetadataPath, file.relativeFilePath));
  }
  // The index had text but named no files. Its copy is dropped, so that it isn't used again at the
  // next load.
  if (pointers.empty()) ForgetCopy(path);
  co_return pointers;
}

}  // namespace

// The headings here and in the types below belong to the format of the text files, so a change to
// one has to be made in both places. The pages treat an empty member as a section that the text
// doesn't have.
PointIntroductionData::PointIntroductionData(const std::string& textblockContents)
    : nameDescriptionText(ExtractSubcategory(textblockContents, "name description")),
      introductionText(ExtractSubcategory(textblockContents, "introduction")),
      alternativeNamingText(ExtractSubcategory(textblockContents, "alternative naming")) {}

PointLocationData::PointLocationData(const std::string& textblockContents)
    : locationIntroduction(ExtractSubcategory(textblockContents, "location")),
      locationNotes(TextBlockUtilities::ExtractLines(
          ExtractSubcategory(textblockContents, "location notes"))) {}

// "Note" and "Warning" are headings in both blocks. Each block is therefore cut out first, so that
// in a divided text a warning about needling isn't shown as one about moxibustion.
PointTechniqueData::PointTechniqueData(const std::string& fileContent) {
  const std::string needling = MainBlock(fileContent, "needling");
  needlingTechniques = BulletsIn(ExtractSubcategory(needling, "Techniques"), "- ");
  needlingTract = ExtractSubcategory(needling, "Needling Tract");
  needlingTargetStructure = ExtractSubcategory(needling, "Target Structure");
  needlingWarning = ExtractSubcategory(needling, "Warning");
  needlingNote = ExtractSubcategory(needling, "Note");
  const std::string moxibustion = MainBlock(fileContent, "moxibustion");
  moxibustionCones = ExtractSubcategory(moxibustion, "Moxa Cones");
  moxibustionSticks = ExtractSubcategory(moxibustion, "Moxa Stick");
  moxibustionAlternatively = ExtractSubcategory(moxibustion, "alternatively");
  moxibustionNote = ExtractSubcategory(moxibustion, "Note");
  moxibustionWarning = ExtractSubcategory(moxibustion, "Warning");
}

MeridianChannelData::MeridianChannelData(const std::string& textblockContents)
    : flowText(ExtractSubcategory(textblockContents, "flow")) {}

MeridianIntroductionData::MeridianIntroductionData(const std::string& textblockContents)
    : introductionText(ExtractSubcategory(textblockContents, "introduction")),
      featuresText(ExtractSubcategory(textblockContents, "features")),
      functionsText(ExtractSubcategory(textblockContents, "functions")) {}

Task<PageDataRequestStatus> MainTextPage::DiplayData(PointerList data,
                                                     CancellationToken localToken) {
  const auto main = FindPointer(data->textFilePointers, "main");
  if (!main) {
    // The list of files itself is unusable, so its copy is dropped before the load fails;
    // otherwise the next try could meet the same list.
    ForgetLoadedCopy();
    throw FileNotFound("the list of files names no main text");
  }
  const std::string text = co_await main->LoadFile(localToken);
  localToken.ThrowIfCancelled();
  // An empty text is not an error in itself. It counts as missing only if the file has no server
  // path and exists in neither local place; otherwise the page goes on to the check for Empty.
  if (text.empty() && IsLost(main->GetAbsoluteUniversalFilePath())) {
    throw FileNotFound("the main text is missing");
  }
  // With blanksAreText only a text of no length is Empty, so one of three spaces is still shown.
  // Otherwise Trim reduces it to nothing, and the page is Empty.
  if ((blanksAreText ? text : Trim(text)).empty()) co_return PageDataRequestStatus::Empty;
  // A blank text gets this far only with blanksAreText, and it needs no parts. Any other text must
  // contain "--" somewhere, or its copy is dropped and the load fails.
  if (!Trim(text).empty() && text.find("--") == text.npos) {
    ForgetCopy(main->GetAbsoluteUniversalFilePath());
    throw InvalidData("the main text has no parts");
  }
  // Copied, so that both loads below are given the same part even if the member changes while the
  // first one waits.
  const Ref<SelectionObject> part = selectionObjectDipslay;
  references = co_await LoadReferences<GlobalImageFilePointer>(referencesFolder, part, localToken);
  referenceVideos =
      co_await LoadReferences<GlobalVideoFilePointer>(referenceVideosFolder, part, localToken);
  // Comes last, since the pages read references and referenceVideos while they show the text.
  Show(text, *data);
  co_return PageDataRequestStatus::Success;
}

void MainTextPage::ShowPictures(const Ref<ImageDownloadGallery>& gallery, Pictures pictures) {
  // Read before pictures is moved away. Setup also runs with an empty list, so the gallery is told
  // when the new part has no pictures.
  gallery->object->Parent()->SetActive(!pictures.empty());
  gallery->Setup(std::move(pictures));
  gallery->Download();
}

void VideoTextPage::ShowVideo(const SelectionObjectFilePointerList& files) const {
  const auto& videos = files.videoFilePointers;
  // Turned off first and on again only after Setup, so the player stays hidden for a part without
  // videos. Of several videos the first is used.
  videoPlayerShowHide->SetActive(false);
  if (videos.empty()) return;
  mainVideoPlayer_1->Setup(videos.front()->GetAbsoluteUniversalFilePath(),
                           videos.front()->GetAbsoluteUniversalPreviewImageFilePath());
  videoPlayerShowHide->SetActive(true);
}

void IntroductionPage::Show(const std::string& text, const SelectionObjectFilePointerList& files) {
  using enum selectionObjectLocalizationFiles;
  // The names are read by their place in the request: 0 is the translated name, 1 the pinyin, 2
  // the code and 3 the Chinese characters. The pinyin label puts the code first, as in "LI4 Hégǔ".
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      selectionObjectDipslay->completeCleanName,
      {acupoints_translated_name, acupoints_pinyin_tone, acupoints_point_code,
       acupoints_chinese_characters});
  englishLabel->SetText(names.at(0));
  englishLabel->object->SetActive(names.at(0) != names.at(3));  // in Chinese they are the same
  pinyinLabel->SetText(names.at(2) + " " + names.at(1));
  chineseSymbolLabel->SetText(names.at(3));

  const auto spoken = FindPointer(files.audioFilePointers, "pronunciation");
  // Without a pointer named "pronunciation" the control is hidden, and no download is started.
  pinyinAudioDownloadSetup->object->SetActive(spoken != nullptr);
  if (spoken) {
    pinyinAudioDownloadSetup->Setup(spoken->GetAbsoluteUniversalFilePath());
    pinyinAudioDownloadSetup->DownloadAudio();
  }
  ShowTexts(text);
}

void DisplayPointIntroductionData::ShowTexts(const std::string& text) {
  const PointIntroductionData data(text);
  descriptionLabel->SetText(ColorLinks(data.nameDescriptionText));
  descriptionLabel->object->Parent()->SetActive(!data.nameDescriptionText.empty());
  Fill(introductionSegmentDisplayer, data.introductionText);
  Fill(alternativeNamingSegmentDisplayer, data.alternativeNamingText);
  // This notice is optional, while the displayers above are used without a check and must be set.
  if (noAlternativeNamingFound) {
    noAlternativeNamingFound->SetActive(data.alternativeNamingText.empty());
  }
}

void DisplayPointLocationData::Show(const std::string& text,
                                    const SelectionObjectFilePointerList& files) {
  pointLocationData = PointLocationData(text);
  Fill(locationSegmentDisplayer, pointLocationData.locationIntroduction);
  Fill(locationNotesListSegmentDisplayer, pointLocationData.locationNotes);
  Pictures ofLocation;
  // The word may stand anywhere in the id, so "location" and "location_2" both count. Other images
  // of the part are not shown here.
  std::ranges::copy_if(
      files.imageFilePointers, std::back_inserter(ofLocation),
      [](const auto& each) { return each && each->ID.find("location") != std::string::npos; });
  ShowPictures(locationImageGallery, std::move(ofLocation));
  ShowPictures(locationReferencesImageGallery, references);
  // The models are optional and load on their own: nothing waits for the request, so the page can
  // count as shown before they arrive.
  if (!modelsRequest) return;
  modelsRequest->SetToLoadingState();  // the run itself may have to wait for a former one
  modelsRequest->WaitTillCancelledCurrentRequestThenStartNewRequest().Forget();
}

void DisplayPointTechniqueData::Show(const std::string& text,
                                     const SelectionObjectFilePointerList& files) {
  const PointTechniqueData data(text);
  ShowVideo(files);
  // Here the list itself is turned off, and not its parent as in FillBullets, so whatever
  // surrounds it stays.
  needlingTechniquesBulletPointListDisplayer->object->SetActive(!data.needlingTechniques.empty());
  Fill(needlingTechniquesBulletPointListDisplayer, data.needlingTechniques);
  Fill(needlingTractSegmentDisplayer, data.needlingTract);
  Fill(needlingTargetStructureSegmentDisplayer, data.needlingTargetStructure);
  Fill(needlingWarningSegmentDisplayer, data.needlingWarning);
  Fill(needlingNoteSegmentDisplayer, data.needlingNote);

  // Kept together, so that the texts that fill the displayers are the same ones that decide about
  // the notice below.
  const std::pair<Ref<LabelSegmentDisplayer>, std::string> moxibustion[] = {
      {moxibustionConesSegmentDisplayer, data.moxibustionCones},
      {moxibustionSticksSegmentDisplayer, data.moxibustionSticks},
      {alternativelySegmentDisplayer, data.moxibustionAlternatively},
      {moxibustionNoteSegmentDisplayer, data.moxibustionNote},
      {moxibustionWarningSegmentDisplayer, data.moxibustionWarning}};
  for (const auto& [displayer, part] : moxibustion) Fill(displayer, part);
  // The notice needs all five texts to be empty; a warning alone is enough to keep it hidden.
  noMoxibustionInfoFound->SetActive(
      std::ranges::all_of(moxibustion, [](const auto& part) { return part.second.empty(); }));
  ShowPictures(referenceImagesGallery, references);
  referenceVideosGallery->object->Parent()->SetActive(!referenceVideos.empty());
  referenceVideosGallery->Setup(referenceVideos);
  referenceVideosGallery->Display();
}

void DispalyMeridianIntroductionData::ShowTexts(const std::string& text) {
  const MeridianIntroductionData data(text);
  Fill(introductionSegmentDisplayer, data.introductionText);
  // The marks are taken off here and not in the data type, which keeps both texts as they stand in
  // the file.
  FillBullets(functionsSegmentDisplayer, BulletsIn(data.functionsText, "• "));
  FillBullets(featuresSegmentDisplayer, BulletsIn(data.featuresText, "• "));
}

void DisplayMeridianChannelData::OnCreate() {
  MainTextPage::OnCreate();
  ListenForLife<&DisplayMeridianChannelData::OnClickImage>(imageDownloadSetup->OnClicked);
}

void DisplayMeridianChannelData::Show(const std::string& text,
                                      const SelectionObjectFilePointerList& files) {
  const bool hasPicture = !files.imageFilePointers.empty();
  // Either a picture or a video is enough for the area; within it the two are then switched
  // separately.
  mediaArea->SetActive(hasPicture || !files.videoFilePointers.empty());
  ShowVideo(files);
  imageDownloadSetup->object->SetActive(hasPicture);
  if (hasPicture) {
    imageDownloadSetup->SetupImage(files.imageFilePointers.front()->GetAbsoluteUniversalFilePath());
    imageDownloadSetup->DownloadImage();
  }
  Fill(flowTextDisplayer, MeridianChannelData(text).flowText);
}

void DisplayMeridianChannelData::OnClickImage(ImageDownloadSetup* /*clickedImg*/) {
  // A click may come while no list of files is held, and the gallery is optional, so each is
  // checked here.
  if (!data_ || data_->imageFilePointers.empty() || !imgGallery) return;
  Log::Info("from:" + object->name + "|pointer:" + data_->imageFilePointers.front()->GetFilePath());
  // The gallery gets all the pictures, though the page shows only the first. Step 0 therefore
  // opens it at the one that was clicked.
  imgGallery->Setup(data_->imageFilePointers);
  imgGallery->SetToStep(0, false).Forget();
  imgGallery->Display();
}
