/*
 * Checks what a batter can read from a bowled delivery through the match's camera, for the
 * deliveries in the game's tables. The fixture loads the meta data into a shared instance and
 * clears it in its destructor, so no test inherits the tables of another. One test calculates
 * flights without a ball object and compares where two deliveries of the same card appear on the
 * screen shortly before the tap. The other opens a stadium and lets ShadowWatcher search for the
 * moment when the shadow meets the line.
 */
#include "generated/assets/asset_map.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/meta/meta_data.h"
#include "tests/view/game/shadow_watcher.h"
#include "tests/view/view_fixture.h"

using namespace Logic;

struct ReadingTest : ViewTest {
    ReadingTest() : ViewTest(std::make_shared<Generated::AssetMap>()) {
        MetaData::Initialise(false);
        MetaData::Instance->LoadData();
    }
    ~ReadingTest() override { MetaData::Clear(); }
    // Returns the ball's horizontal place on the screen, in pixels. The place comes straight from
    // the flight's formula, so any moment can be asked for without steps of the engine.
    static float across(const View::GameCameraPhysical& camera, const BowlingAction& ball, float seconds) {
        return camera.Camera()->ToScreen(BallFlight::PlaceAt(ball, BallFlight::ReleasePoint(ball.BallHand, ball.DeliveryApproach), seconds)).X;
    }
};

/// Only the ball's direction shows on which side to tap, and players need a quarter of a second to react.
TEST_F(ReadingTest, DeliveriesToTheMiddleAndToTheSideCanBeDistinguishedBeforeThePerfectMomentToTap) {
    const auto scope = Tech::New<Tech::Scope>(View::GameGlobals::AssetManager);
    const auto camera = Tech::New<View::GameCameraPhysical>(*scope, true);
    load(*camera);
    camera->Instantiate();
    int pairs = 0;
    for (const auto& card : MetaData::Instance->AllCardCharacterData)
        for (const auto middleKey : card->DeliveryIDs)
            for (const auto offKey : card->DeliveryIDs) {
                const auto &middle = AllBowlingFlights::BowlingFlights().At(middleKey), &off = AllBowlingFlights::BowlingFlights().At(offKey);
                // Skips pairs for different batters, and pairs that already differ in the run-up.
                if (middle.BatterHand != off.BatterHand || middle.BallHand != off.BallHand || middle.DeliveryApproach != off.DeliveryApproach)
                    continue;
                // These two conditions give each pair a fixed order, so a pair isn't compared a
                // second time with its roles exchanged, and no delivery is compared with itself.
                if (middle.BattingStrikeZone.horizontalZone != BattingStrikeHorizontalZone::Centre) continue;
                if (off.BattingStrikeZone.horizontalZone == BattingStrikeHorizontalZone::Centre) continue;
                camera->PositionCameraForBowler(middle.BallHand, middle.BatterHand);
                camera->ResetCamera();
                const float perfect = TimingOf(middle.DeliverySpeed).BallPerfectTime;
                float nearest = 1e9f;
                // Keeps the smallest distance, so the two balls must be at least 20 pixels apart
                // at each sampled moment, not merely on average.
                for (float left = 0; left <= 0.25f; left += 0.05f)
                    nearest = std::min(nearest, std::abs(across(*camera, middle, perfect - left) - across(*camera, off, perfect - left)));
                EXPECT_GE(nearest, 20) << "these deliveries look the same to the batter: " << middle.BowlingActionID << " and "
                                       << off.BowlingActionID;
                ++pairs;
            }
    // Without this check, the test would also pass if the conditions above skipped all pairs.
    EXPECT_GT(pairs, 200);
}

/// The lessons teach the player to tap when the ball's shadow is on the white line.
TEST_F(ReadingTest, TheBallsShadowIsOnTheWhiteLineAtThePerfectMomentToTap) {
    // The stadium must exist before the search, because the watcher finds the white line through
    // the instance of StadiumSceneReferences.
    Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_1"));
    const auto scope = Tech::New<Tech::Scope>(View::GameGlobals::AssetManager);
    const ShadowWatcher watcher(*scope);
    for (const auto& [key, ball] : AllBowlingFlights::BowlingFlights()) {
        const auto seconds = watcher.WhenOnLine(ball);
        // Must be an assertion that ends the test, because the next line reads the optional's
        // value.
        ASSERT_TRUE(seconds) << ball.BowlingActionID << ": the ball's shadow never touches the white line";
        EXPECT_NEAR(*seconds, TimingOf(ball.DeliverySpeed).BallPerfectTime, 0.01f) << ball.BowlingActionID;
    }
}
