/*
 * Tests the lifetime rules of Transient: the order of deletion in a tree of owners, changes of
 * owner, late listeners, exceptions, and the time at which memory is freed. Deletion and freeing
 * are separate steps: Delete ends an object and its dependants at once, whereas the memory stays
 * readable until the next frame. Several tests therefore drop their own references, call step()
 * and look at a weak pointer.
 */
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;

namespace {

struct TransientTest : FlowTest {
    struct Ear : Service {
        using Service::Service;
        using Listener::On;
    };
    std::string log;
    Ref<Ear> ear = New<Ear>("ear");
    // Creates an object that adds its name to log when it is deleted, so the log shows the order.
    // The listener captures the fixture and not the object, so it doesn't keep the object alive.
    Ref<Transient> watched(const std::string& name) {
        auto object = New<Transient>(name);
        ear->On(object->Deleted, [this](Transient& t) { log += t.Name; });
        return object;
    }
};

TEST_F(TransientTest, DependantsAreDeletedOldestFirstAndBeforeTheirOwner) {
    const auto parent = watched("P"), a = watched("A"), b = watched("B"), c = watched("C"), d = watched("D");
    parent->AddDependant(a);
    parent->AddDependant(b);
    parent->AddDependant(c);
    b->AddDependant(d);
    // P owns A, B and C, and B owns D. A goes first, then D before its owner B, then C and finally
    // P. The second call must add nothing to the log.
    parent->Delete();
    parent->Delete();
    EXPECT_EQ(log, "ADBCP");
    EXPECT_TRUE(parent->GetAllDependants().empty());
}

TEST_F(TransientTest, AListenerAddedDuringOrAfterADeletionIsCalledImmediately) {
    const auto object = New<Transient>("X");
    const auto child = object->NewTransient("child");
    // The child is deleted while the deletion of its owner is under way, so this listener is added
    // to an event whose owner is already ending. It has to be called once, not again at the end.
    ear->On(child->Deleted, [&] { ear->On(object->Deleted, [&] { log += "during "; }); });
    object->Delete();
    EXPECT_EQ(log, "during ");
    ear->On(object->Deleted, [&] { log += "late"; });
    EXPECT_EQ(log, "during late");
}

TEST_F(TransientTest, ADependantCanChangeItsOwnerAndIsDeletedIfItsNewOwnerIsAlreadyDeleted) {
    const auto first = New<Transient>(), second = New<Transient>(), child = New<Transient>();
    first->AddDependant(child);
    // Moves the child, so deleting the first owner no longer reaches it.
    second->AddDependant(child);
    first->Delete();
    EXPECT_FALSE(child->IsDeleted());
    EXPECT_EQ(child->Parent(), second);
    // An owner that is already deleted takes no dependants: the new object is deleted at once and
    // gets no parent.
    const auto orphan = first->AddDependant(New<Transient>());
    EXPECT_TRUE(orphan->IsDeleted());
    EXPECT_EQ(orphan->Parent(), nullptr);
}

TEST_F(TransientTest, ADeletedObjectCanBeReadUntilTheNextFrameAndReceivesNoEvents) {
    auto listener = New<Ear>("L");
    const auto source = New<Ear>("S");
    listener->On(source->Tick, [&] { log += "heard"; });
    listener->Delete();
    source->Tick.Raise();
    EXPECT_EQ(log, "");
    EXPECT_EQ(listener->Name, "L");
    const std::weak_ptr<Transient> weak = listener;
    // Drops the last reference held by the test, so from here only the flow system keeps the
    // object until the next frame.
    listener.reset();
    EXPECT_FALSE(weak.expired()) << "the object was freed, although game code may still use it";
    step();
    EXPECT_TRUE(weak.expired());
}

TEST_F(TransientTest, DeletionBreaksReferenceCyclesThroughCaptures) {
    std::weak_ptr<Transient> weak;
    {
        auto a = New<Ear>("a"), b = New<Ear>("b");
        // Each callback holds both objects, so the reference counts could never reach zero unless
        // deletion also released the callbacks.
        a->On(b->Tick, [a, b] {});
        b->On(a->Tick, [a, b] {});
        weak = a;
        a->Delete();
        b->Delete();
    }
    step();
    EXPECT_TRUE(weak.expired());
}

TEST_F(TransientTest, AnExceptionInAListenerIsRethrownAfterAllDependantsAreDeleted) {
    const auto parent = New<Transient>();
    const auto bad = parent->NewTransient(), good = parent->NewTransient();
    // bad is the older dependant, so its exception occurs before good has been deleted.
    ear->On(bad->Deleted, [] { throw std::runtime_error("handler"); });
    EXPECT_THROW(parent->Delete(), std::runtime_error);
    EXPECT_TRUE(good->IsDeleted());
    step();
}

TEST_F(TransientTest, ToStringContainsNameClassAndId) {
    // Reads the ID that the next object will get without using it up, so no object may be created
    // between this line and the next.
    const auto id = Transient::GetNextID();
    const auto loader = New<Transient>("Loader");
    EXPECT_EQ(loader->ToString(), "Loader [Tech.Flow.Transient] (" + std::to_string(id) + ")");
    const auto service = New<Service>("Ball");
    service->Pause();
    EXPECT_TRUE(service->ToString().ends_with("(status = Paused)"));
}

struct Forgetful : Transient {
    void Start() override {}
};

TEST_F(TransientTest, AClassWhoseStartDoesntCallTheBaseClassIsNamedInTheError) {
    try {
        New<Forgetful>();
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_NE(std::string(error.what()).find("Forgetful"), std::string::npos);
    }
    step();
}

TEST_F(TransientTest, ALinkReportsWhetherItsTargetExists) {
    auto target = New<Transient>("T");
    const Link<Transient> link(*target);
    EXPECT_TRUE(link.Exists());
    target->Delete();
    EXPECT_FALSE(link.Exists());
    // The link reports a deleted target as gone, yet the target can still be read until it is
    // freed; after that, access through the link throws.
    EXPECT_EQ(link->Name, "T");
    target.reset();
    step();
    EXPECT_THROW(link->ToString(), WendrockException);
}

}
