/*
 * Checks which services a frame updates and in what order, and what happens when services are
 * created, resumed, paused or deleted while the update loop runs. Counter counts its own updates
 * and then calls a callback supplied by the test, so the test can change the set of services from
 * inside a frame. Each test drives frames through step() and compares the counts or the recorded
 * order.
 */
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;

namespace {

struct Counter : Service {
    using Service::Service;
    void Update() override {
        Service::Update();
        ++Steps;
        // Runs after the count is raised, so an update whose callback throws is still counted.
        if (InStep) InStep();
    }
    int Steps = 0;
    std::function<void()> InStep;
};

struct ServiceTest : FlowTest {};

TEST_F(ServiceTest, ServicesCreatedDuringAFrameAreUpdatedFromTheNextFrameOn) {
    const auto first = New<Counter>(), second = New<Counter>();
    second->Pause();
    Ref<Counter> made;
    // Runs in both frames, so the first guard matters: without it, the second frame would replace
    // made by a new Counter whose count is still 0.
    first->InStep = [&] {
        if (!made) made = New<Counter>();
        if (second->ServiceState() == Service::State::Paused) second->Resume();
    };
    step();
    EXPECT_EQ(made->Steps, 0);
    EXPECT_EQ(second->Steps, 1) << "a service that was resumed before its turn wasn't updated in the same frame";
    step();
    EXPECT_EQ(made->Steps, 1);
}

TEST_F(ServiceTest, AServiceDeletedDuringAFrameIsntUpdated) {
    const auto first = New<Counter>(), second = New<Counter>();
    first->InStep = [second] { second->Delete(); };
    step(1, 2);
    EXPECT_EQ(second->Steps, 0);
}

TEST_F(ServiceTest, ResumingAnOwnerDoesntResumeDependantsThatWerePausedBefore) {
    const auto owner = New<Service>();
    const auto running = owner->AddDependant(New<Counter>()), paused = owner->AddDependant(New<Counter>());
    paused->Pause();
    owner->Pause();
    // Added while the owner is paused and never paused by a call of its own, so it has to start
    // with the owner, unlike paused.
    const auto late = owner->AddDependant(New<Counter>());
    step();
    EXPECT_EQ(running->Steps + paused->Steps + late->Steps, 0);
    owner->Resume();
    step();
    EXPECT_EQ(running->Steps, 1);
    EXPECT_EQ(late->Steps, 1);
    EXPECT_EQ(paused->Steps, 0);
}

TEST_F(ServiceTest, OnlyRunningServicesAreUpdatedInOrderOfCreation) {
    std::vector<Ref<Counter>> all;
    std::vector<int> order;
    for (int i = 0; i < 300; ++i) {
        all.push_back(New<Counter>());
        all.back()->InStep = [&order, i] { order.push_back(i); };
        if (i % 3 == 0) all.back()->Pause();
    }
    for (int i = 1; i < 300; i += 5) all[i]->Delete(); // the gaps that they leave in the registry are closed in the next frame
    // Service 100 runs in the first frame, because 100 % 3 is 1 and 100 % 5 is 0. Of the services
    // it changes, 102 and 294 were paused and still have their turn ahead, so they run in this
    // frame; 103 and 290 were running and drop out before their turn.
    all[100]->InStep = [&] {
        all[99]->Resume(); // this service's turn in this frame is already over
        all[102]->Resume();
        all[294]->Resume();
        all[103]->Pause();
        all[290]->Pause();
        all[100]->InStep = nullptr;
    };
    // Indices with i % 5 == 1 were deleted above, so the condition passed in only has to describe
    // the others.
    const auto wanted = [](auto&& isAwake) {
        std::vector<int> list;
        for (int i = 0; i < 300; ++i)
            if (i % 5 != 1 && isAwake(i)) list.push_back(i);
        return list;
    };
    step();
    // 100 is missing although it was updated, because its callback changes other services instead
    // of recording its index.
    EXPECT_EQ(order, wanted([](int i) { return i == 102 || i == 294 || (i % 3 != 0 && i != 100 && i != 103 && i != 290); }));
    order.clear();
    step();
    EXPECT_EQ(order, wanted([](int i) { return i == 99 || i == 102 || i == 294 || (i % 3 != 0 && i != 100 && i != 103 && i != 290); }));
}

TEST_F(ServiceTest, AnExceptionIsRethrownAfterAllServicesWereUpdated) {
    const auto bad = New<Counter>(), after = New<Counter>();
    // bad is created first, so it throws before the turn of after.
    bad->InStep = [] { throw std::runtime_error("step"); };
    EXPECT_THROW(step(), std::runtime_error);
    EXPECT_EQ(after->Steps, 1);
}

TEST_F(ServiceTest, PausingOrResumingTwiceOnlyLogsAWarning) {
    const auto service = New<Service>();
    const auto warnings = [] {
        const auto lines = Log::Logger().GetLogBuffer();
        return std::count_if(lines.begin(), lines.end(), [](const auto& l) { return l.find("Attempting to") != std::string::npos; });
    };
    // Starts with a new logger, so that warnings from earlier tests aren't counted. Resuming a
    // running service gives one warning, the first Pause none and the second Pause another, which
    // makes two.
    Log::Intitialise(std::make_shared<EngineLogger>());
    service->Resume();
    service->Pause();
    service->Pause();
    EXPECT_EQ(warnings(), 2);
    EXPECT_EQ(service->ServiceState(), Service::State::Paused);
}

}
