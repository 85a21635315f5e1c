/*
 * Checks components that show data: one displays a texture and takes ownership of it, the others
 * copy a template for the items of a list. The tests look at the children that result, at their
 * names and tags, and at the events told after creation or destruction. Timing matters for the
 * displayed list, which tells its listeners only at the end of the frame, so that test steps the
 * world before it counts.
 */
#include "kit/displays/displayables.h"

#include "engine/core/errors.h"
#include "engine/render/render_texture.h"
#include "kit/actions/invokeables.h"
#include "kit/displays/instantiators.h"
#include "kit/events/composite_events.h"
#include "kit/events/state_events.h"
#include "tests/support/kit_test.h"

namespace {

struct TextRow : Component, virtual IDisplayable<std::string> {
  void Display(std::string text) override { object->tag = text; }
};
struct FragileRow : InstantiableElementMono<std::string> {
  void Setup(std::string text) override {
    // Stops a creation halfway, after this row's copy has been made.
    if (text == "broken") throw Error(text);
  }
};

// An invokeable that can be counted.
struct Told : Counter {
  explicit Told(OnInvokedEvent& invokeable) : Counter(invokeable.Notify()), target(&invokeable) {}
  // Makes its own event, so a fixture can hold a counter that is already connected.
  Told() : Told(KitTest::Add<OnInvokedEvent>()) {}
  OnInvokedEvent* target;
};

struct ListsTest : KitTest {
  SceneObject& canvas = SceneObject::CreateRect("Canvas");
  // The template lives outside rows, so only copies are counted there.
  SceneObject& parked = SceneObject::CreateRect("Parked", &canvas);
  SceneObject& rows = SceneObject::CreateRect("Rows", &canvas);
  Told created, destroyed;

  template <class Element>
  StringInstantiator& AddInstantiator() {
    auto& instantiator = Add<StringInstantiator>();
    instantiator.elementToInstantiateContainer = &Add<Element>(&parked);
    instantiator.parentElementsTo = &rows;
    instantiator.invokeAfterCreatedElements = created.target;
    instantiator.invokeAfterDestroyedElements = destroyed.target;
    return instantiator;
  }
};

}  // namespace

TEST_F(KitTest, ADisplayedPictureBelongsToItsDisplayer) {
  auto& displayer = Add<DisplayableTexture2D_RawImage>();
  auto& image = Add<RawImage>();
  displayer.rawImage = &image;
  const auto show = [&](TexturePointer texture) {
    displayer.Display(texture);
    // The reference doesn't keep the texture alive, so once the caller's pointer is gone it tells
    // whether the displayer still does.
    return Ref<Texture>(texture.get());
  };
  const auto first = show(std::make_shared<Texture>(1, 1));
  // Showing the same texture again must not destroy it as its own predecessor.
  displayer.Display(std::static_pointer_cast<Texture>(first->shared_from_this()));
  EXPECT_TRUE(first);

  const auto shipped = std::make_shared<Texture>(1, 1);
  // A texture held by Assets is not the displayer's to destroy, and neither is the render texture
  // below; both survive being replaced.
  Assets::Put("texture:shipped", shipped);
  displayer.Display(shipped);
  EXPECT_FALSE(first);
  const auto drawn = std::make_shared<RenderTexture>(1, 1);
  displayer.Display(drawn);
  const auto last = show(std::make_shared<Texture>(1, 1));
  EXPECT_TRUE(shipped->IsAlive());
  EXPECT_TRUE(drawn->IsAlive());

  displayer.SetEnabled(false);
  // Disabling leaves the picture in place; only the displayer's destruction ends it.
  EXPECT_EQ(image.GetTexture(), last.Get());
  displayer.object->DestroyNow();
  EXPECT_FALSE(last);
}

TEST_F(KitTest, AListIsShownOnCopiesAndToldAtTheEndOfTheFrame) {
  auto& list = Add<DisplayableListInstantiated<std::string>>();
  auto& rows = SceneObject::CreateRect("Rows");
  list.element = Add<TextRow>().object;
  list.parent = &rows;
  const Told gotData, gotNone;
  list.invokeAfterInstantiation_GotData = gotData.target;
  list.invokeAfterInstantiation_NOData = gotNone.target;

  list.Display({"old"});
  // Replaces the rows of the call before within the same frame, so "old" must not be among the
  // children later.
  list.Display({"a", "b"});
  EXPECT_EQ(gotData.count, 0);
  Step();
  world.StepEndOfFrame();
  ASSERT_EQ(rows.Children().size(), 2u);
  EXPECT_EQ(rows.Children()[1]->name, "index_1");
  EXPECT_EQ(rows.Children()[1]->tag, "b");
  EXPECT_GT(gotData.count, 0);
  list.Display({});
  Step();
  world.StepEndOfFrame();
  EXPECT_TRUE(rows.Children().empty());
  EXPECT_EQ(gotNone.count, 1);
}

TEST_F(ListsTest, RowsKeepThePlacesOfTheirItems) {
  auto& instantiator = AddInstantiator<StringInstantiableElement>();
  instantiator.CreateInstances({"old"});
  const auto& elements = instantiator.CreateInstances({"a", "", "c"});
  ASSERT_EQ(elements.size(), 2u);
  // The empty item gets no row but keeps its place: "c" is the second row, yet its ID is 2 and its
  // name index_2.
  EXPECT_EQ(elements[1]->elementID(), 2);
  ASSERT_EQ(rows.Children().size(), 2u);  // the old row has left at once
  EXPECT_EQ(rows.Children()[1]->name, "index_2");
  EXPECT_EQ(created.count, 2);
  // Rows replaced by a new creation are not told as destroyed; only DestroyCurrentInstances tells
  // that.
  EXPECT_EQ(destroyed.count, 0);
  instantiator.DestroyCurrentInstances();
  // Nothing is left to destroy, so nothing is told.
  instantiator.DestroyCurrentInstances();
  EXPECT_EQ(destroyed.count, 1);
}

TEST_F(ListsTest, RowsOfACreationThatFailedAreDestroyedAndToldLikeOthers) {
  auto& instantiator = AddInstantiator<FragileRow>();
  EXPECT_THROW(instantiator.CreateInstances({"a", "broken", "c"}), Error);
  // These are the row for "a" and the copy whose Setup threw; "c" was never reached. The
  // instantiator knows both, so they can still be cleared.
  EXPECT_EQ(rows.Children().size(), 2u);
  instantiator.DestroyCurrentInstances();
  EXPECT_TRUE(rows.Children().empty());
  EXPECT_EQ(destroyed.count, 1);
}

TEST_F(ListsTest, ATemplateWithoutARectIsAnErrorAndLeavesTheRows) {
  auto& instantiator = AddInstantiator<StringInstantiableElement>();
  instantiator.CreateInstances({"old"});
  // Made with Create and not CreateRect, so the template has no rectangle.
  auto& bare = SceneObject::Create("Bare").Add<StringInstantiableElement>();
  EXPECT_THROW(instantiator.CreateInstances({"new"}, &bare, &rows), Error);
  // The error comes before the old row is removed, and the instantiator still knows that row and
  // can destroy it.
  EXPECT_EQ(rows.Children().size(), 1u);
  instantiator.DestroyCurrentInstances();
  EXPECT_TRUE(rows.Children().empty());
}
