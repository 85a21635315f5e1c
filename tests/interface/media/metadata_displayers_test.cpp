/*
 * Checks that file data handed to a row of the interface reaches the labels and links wired to it,
 * and that former data is cleared. A pointer goes to a row's Setup, which passes its metadata to a
 * picture or text displayer; that one feeds the title and the nested source and description
 * displayers. At the ends stand components that keep the last value they got, so a test calls
 * Setup and compares strings at once, without running frames.
 */
#include "interface/media/metadata_displayers.h"

#include "tests/support/kit_test.h"

namespace {

// Keeps only the last string, so a displayer that skipped an empty value would leave the former
// one here to be found.
struct Text : Component, virtual IDisplayable<std::string> {
  void Display(std::string shown) override { text = std::move(shown); }
  std::string text;
};

struct MetadataDisplayers : KitTest {
  void SetUp() override {
    source.authorDisplayer = &author;
    source.sourceUrlDisplayer = &url;
    source.setSourceUrlOnPath = &link;
    descriptions.longDescription = &description;
    picture.titleDisplayer = &title;
    picture.fileSourceDisplayer = &source;
    picture.fileDescriptionDisplayer = &descriptions;
    row.imageFileMetaDataDisplayable = &picture;
    row.setRelativeMainFilePath = &path;
  }
  // The order is title, description, author, address, so four empty labels give "|||".
  std::string Shown() const {
    return title.text + "|" + description.text + "|" + author.text + "|" + url.text;
  }
  static ImageFilePointer Pointer(const std::string& name, const FileSourceMetadata& from = {}) {
    const auto pointer = std::make_shared<GlobalImageFilePointer>("", name + ".jpg");
    pointer->metadata = ImageFileMetadata({.description_long = "About " + name}, from, name);
    return pointer;
  }

  Text &title = Add<Text>(), &description = Add<Text>(), &author = Add<Text>(), &url = Add<Text>();
  SetGetPath &link = Add<SetGetPath>(), &path = Add<SetGetPath>();
  DataSourceMetadataDisplayer& source = Add<DataSourceMetadataDisplayer>();
  DataDescriptionMetadataDisplayer& descriptions = Add<DataDescriptionMetadataDisplayer>();
  ImageMetadataDisplayer& picture = Add<ImageMetadataDisplayer>();
  SetupImageFilePointerDataOnUI& row = Add<SetupImageFilePointerDataOnUI>();
};

}  // namespace

TEST_F(MetadataDisplayers, NothingStaysOfTheFormerPicture) {
  row.Setup(Pointer("Hand", {"https://example.org/a", "Li", true}));
  EXPECT_EQ(Shown(), "Hand|About Hand|Li|https://example.org/a");
  // This source lacks the author and the flag of the first one. The author label is emptied and
  // the address is not shown as text, yet the link still receives it.
  row.Setup(Pointer("Foot", {"https://example.org/b"}));
  EXPECT_EQ(Shown(), "Foot|About Foot||");
  EXPECT_EQ(link.path, "https://example.org/b");
  // Without metadata all four labels are cleared, while the path still comes from the pointer
  // itself.
  row.Setup(std::make_shared<GlobalImageFilePointer>("", "plain.jpg"));
  EXPECT_EQ(Shown(), "|||");
  EXPECT_EQ(path.path, "plain.jpg");
}

TEST_F(MetadataDisplayers, OnlyAWebAddressBecomesALink) {
  for (const char* address : {"file:///etc/passwd", "/usr/bin/xterm", "javascript:alert(1)"}) {
    // The link starts filled, since an empty path would also pass if Display never touched it.
    link.path = "https://example.org/former";
    source.Display({.sourceUrl = address});
    EXPECT_EQ(link.path, "");
  }
}

TEST_F(MetadataDisplayers, ATextOfBlanksIsEmpty) {
  auto& textRow = Add<SetupTextFilePointerDataOnUI>();
  textRow.textFileDisplayable = &description;
  textRow.OnEmptyResult = &Add<PlainEvent>();
  const Counter empties(textRow.OnEmptyResult->Notify());
  const auto pointer = std::make_shared<GlobalTextFilePointer>();
  // The filled text comes first so that the blank one has something to clear. Blanks around real
  // characters are kept.
  for (const auto& [text, shown] : {std::pair{" Qi ", " Qi "}, {"   ", ""}}) {
    pointer->file = text;
    textRow.Setup(pointer);
    EXPECT_EQ(description.text, shown);
  }
  EXPECT_EQ(empties.count, 1);
}

TEST_F(MetadataDisplayers, ATextShowsItsOwnRecordOrNone) {
  Text& summary = Add<Text>();
  auto& record = Add<TextMetadataDisplayer>();
  record.titleDisplayer = &title;
  record.summaryDisplayer = &summary;
  record.fileSourceDisplayer = &source;
  record.fileDescriptionDisplayer = &descriptions;
  auto& textRow = Add<SetupTextFilePointerDataOnUI>();
  textRow.textFileMetaDataDisplayable = &record;
  const auto pointer = std::make_shared<GlobalTextFilePointer>();
  pointer->SetMetadataFromJson(R"({"title": "Qi", "summary": "In short",
      "dataSource": {"author": "Li"}, "dataDescription": {"description_long": "At length"}})");
  textRow.Setup(pointer);
  // The record has no address, so the fourth place is empty and the summary follows the last bar
  // directly.
  EXPECT_EQ(Shown() + summary.text, "Qi|At length|Li|In short");
  textRow.Setup(std::make_shared<GlobalTextFilePointer>());
  EXPECT_EQ(Shown() + summary.text, "|||");
}

TEST_F(MetadataDisplayers, ASequenceMovesToThePictureThatARowOffers) {
  const std::vector pointers{Pointer("Hand"), Pointer("Foot"), Pointer("Head")};
  auto& sequence = Add<StepableImageFilePointers>();
  sequence.imageFilePointerSetupable = &row;
  sequence.Setup(pointers);
  auto& tapped = Add<SetupImageFilePointerDataOnUI>();
  auto& setter = Add<SetStepableImageFilePointersToImageFilePointer>();
  setter.getImageFilePointerValueFromContainer = &tapped;
  setter.imageFilePointerStepableContainer = &sequence;
  const auto after = [&](const ImageFilePointer& offered, bool run) {
    tapped.Setup(offered);
    setter.Run = run;
    setter.Set();
    return std::to_string(sequence.currentStep) + title.text;
  };
  // Step 1 and no title: without Run the sequence moves, but the row is not set up.
  EXPECT_EQ(after(pointers[1], false), "1");
  EXPECT_EQ(after(pointers[2], true), "2Head");
  // A new pointer with the name of pointers[1] is not a member of the sequence, so the step stays
  // at 2.
  EXPECT_EQ(after(Pointer("Foot"), true), "2Head");
  EXPECT_EQ(after(nullptr, true), "0Hand");
}
