#include "host/program.h"
#include "devtools/immediate_gui.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/crypto.h"
#include "engine/core/device.h"
#include "engine/core/dice.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/core/real_time.h"
#include "engine/core/settings.h"
#include "engine/input/window_events.h"
#include "engine/media/speaker.h"
#include "engine/render/painter.h"
#include "engine/services/stand_ins.h"
#include "engine/ui/text_input.h"
#include "host/hand.h"
#include "host/measures.h"
#include "host/open_screen.h"
#include "host/other_edition.h"
#include "host/output_file.h"
#include "host/pictures.h"
#include "host/sheet.h"
#include "host/shows/show.h"
#include "host/start.h"
#include "logic/core/globals.h"
#include "logic/core/localization_manager.h"
#include "logic/core/navigation.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/settings_data_model.h"
#include "tech/general/random.h"
#include "view/core/quenbar_debug.h"
#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <iostream>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace Host {

using namespace Engine;

namespace {

// For runs without a window, in seconds of game time.
constexpr double SecondsWithoutPicture = 10; // default length of a run that writes no image
constexpr double SecondsToOpenScreen = 60; // timeout for `--open`
constexpr double SecondsToPictureOfScreen = 1; // when the image is captured after a screen was opened by `--open`
constexpr double SecondsToPictureOfGame = 4; // when the image is captured otherwise; before, the game shows the loading screen

volatile std::sig_atomic_t interrupted = 0;

const double start = RealSeconds();

int languageOf(const std::string& code) { return code == "hi" ? Language::Hindi : Language::English; }

bool hasDisplay() {
    const auto isSet = [](const char* name) { return std::getenv(name) && *std::getenv(name); };
    return isSet("DISPLAY") || isSet("WAYLAND_DISPLAY");
}

/// Returns the receiver of typed text: a text field of the developer controls if it has the focus, otherwise the game's text field.
Input::Writing writing() {
    using DevTools::ImmediateGui;
    if (ImmediateGui::IsWriting()) return {ImmediateGui::IsWriting, ImmediateGui::Insert, ImmediateGui::EraseLast, ImmediateGui::EndWriting};
    return {[] { return TextInput::Focused().Exists(); }, [](const std::string& text) { TextInput::Focused()->Insert(text); },
            [] { TextInput::Focused()->EraseLast(); }, [] { TextInput::Focused()->End(); }};
}

/// Prints the messages that the game's own logger only keeps in memory.
struct PrintingLogger final : Tech::EngineLogger {
    static inline double Start = 0; // in a window, `Uptime` counts from the start of the computer
    void Info(const std::string& message, const std::string&, bool) override { write(message); }
    void Warning(const std::string& message, const std::string&, bool) override { write(message); }
    static void write(const std::string& message) { std::cerr << fmt::format("{:8.2f} {}\n", Clock::Uptime() - Start, message); }
};

}

/// Sets the functions that call the operating system, and adds support for links to the other edition.
static void useSystem(App::SystemCalls calls) {
    calls.IsInstalled = OtherEdition::IsInstalled;
    calls.OpenUrl = [open = std::move(calls.OpenUrl)](const std::string& url) {
        if (!OtherEdition::Open(url) && open) open(url);
    };
    App::Use(std::move(calls));
}

/// Without this check, a misspelled key would have no effect. The keys of some settings are only in the code.
static void checkKeys(const std::vector<std::pair<std::string, std::string>>& settings) {
    std::string unknown;
    for (const auto& [key, value] : settings) {
        const bool isOption = key == "debug.PlayerName" || View::QuenbarDebug::IsOption(key);
        if (!Config::Has(key) && !isOption && !key.starts_with("script.") && !key.starts_with("show.") && key != "web_service.address")
            unknown += "There is no setting " + key + "\n";
    }
    if (!unknown.empty())
        throw std::invalid_argument(unknown + "The files in the folder config, and src/view/core/quenbar_debug.h, list the settings");
}

/// Throws if the folder `content` or `config` is missing. Without this check, the error would only name the first missing file.
static void checkHomeFolder() {
    const auto& home = App::HomeFolder();
    std::error_code none;
    for (const char* part : {"content", "config"}) {
        if (std::filesystem::is_directory(home + "/" + part, none)) continue;
        const char* named = std::getenv("WENDROCK_HOME");
        const auto program = std::filesystem::read_symlink("/proc/self/exe", none).parent_path().string();
        throw std::runtime_error(fmt::format("The folder \"{}\" is missing. ", part) +
                                 (named && *named ? "WENDROCK_HOME says that it is in " + home
                                                  : "The game looked for \"content\" and \"config\", side by side, in " + program + ", in " +
                                                        std::filesystem::current_path(none).string() +
                                                        " and in all folders above them. WENDROCK_HOME can name another folder"));
    }
}

Program::Program(Options options)
    : _options(std::move(options)), _frame(1.f / static_cast<float>(_options.Frames > 0 ? _options.Frames : 60)), _nextPicture(_options.From) {
    checkHomeFolder();
    std::signal(SIGINT, [](int) { interrupted = 1; });
    std::signal(SIGTERM, [](int) { interrupted = 1; });
    checkKeys(_options.Settings);
    for (const auto& [key, value] : _options.Settings) Config::Set(key, value);
    if (!_options.Do.empty()) _touches = TouchScript(Files::ReadText(std::filesystem::absolute(_options.Do).string()), _options.Do);
    Edition::Set(_options.IsStoreBuild || Edition::IsStoreBuild(), _options.IsPartner || Edition::IsPartner());
    chooseDataFolder();
    try {
        useSystem({});
        openPainter();
        if (_options.Frames > 0) Display().RefreshRate = _options.Frames;
        setTime();
        PrintingLogger::Start = Clock::Uptime();
        open();
    } catch (...) { // closes everything that has already started
        close();
        throw;
    }
}

/// The id of the simulated phone. Each machine and each data folder has its own id, which stays the same after a restart.
static std::string idOfPhone() {
    std::string machine;
    std::getline(std::ifstream("/etc/machine-id"), machine);
    if (char name[256] = ""; machine.empty() && ::gethostname(name, sizeof name - 1) == 0) machine = name; // a container may have no machine id
    return Crypto::Sha256(ToBytes(machine + "\n" + Files::DataFolder())).substr(0, 32);
}

/// Creates an empty folder for the player of a single run.
static std::string newDataFolder() {
    std::string path = std::filesystem::temp_directory_path() / "wendrock-open-XXXXXX";
    if (!::mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    return path;
}

void Program::chooseDataFolder() {
    if (_options.CreatesPlayer()) _options.Data = _ownFolder = newDataFolder();
    const std::string saves = Edition::IsPartner() ? "/saves/partner" : "/saves"; // separate, because the editions are two apps on a phone
    const std::string path = _options.Data.empty() ? App::HomeFolder() + saves : _options.Data;
    std::filesystem::create_directories(path); // first, because `canonical` needs an existing folder
    Files::SetDataFolder(std::filesystem::canonical(path).string());
    // Two running games would overwrite each other's saves. The system releases the lock when the process ends, even after a crash.
    const int folder = ::open(Files::DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    _lock = Ref<void>(nullptr, [folder](void*) { ::close(folder); });
    if (flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        throw std::runtime_error("Another game is open with the saves in " + Files::DataFolder() + ". Close it, or name another folder: --data FOLDER");
}

/// Opens dialogs when the simulated app store asks for a payment, or a sign-in for an account.
static void askInDialogs() {
    StandIns::Store::AskToPay = [](const StoreProduct& product) {
        return Sheet{product.Title, {product.PriceText, "This is a test without a real payment."}, {"Pay", "Cancel"}}.Ask() == 0;
    };
    StandIns::WhoSignsIn = [](const std::string& service) -> std::optional<StandIns::Person> {
        const std::vector<StandIns::Person> people{{"1000001", "Asha Verma", "asha@mail.example"},
                                                   {"1000002", "Ravi Nair", "ravi@mail.example"},
                                                   {"1000003", "Meera Das", "meera@mail.example"}};
        const auto who =
            Sheet{service, {"Devices with the same account share one game."}, {people[0].Name, people[1].Name, people[2].Name, "Cancel"}}.Ask();
        return who < people.size() ? std::optional(people[who]) : std::nullopt;
    };
}

void Program::openPainter() {
    constexpr const char* Title = "Wendrock Tarvel";
    Display().Size = _options.Size;
    if (!_options.Sound.empty()) Speaker::OpenForRecord();
    const bool wantsPictures = !_options.Picture.empty() || _touches.WritesPictures();
    if (!wantsPictures && _options.IsHeadless) return;
    const bool wantsWindow = !wantsPictures && hasDisplay();
    if (wantsWindow || !Render::Current()) Render::Use(Render::NewPainter(Title, _options.Size, !wantsWindow)); // a test may have set a painter
    _hasWindow = Render::Current()->HasWindow(); // false if the display can't be used
    if (_hasWindow) {
        useSystem(Input::DesktopCalls());
        askInDialogs();
        Speaker::Open(); // without an audio device, the game has no sound
        return;
    }
    if (wantsPictures) return;
    _options.Picture = "wendrock.png";
    std::cout << "There is no display, so the game runs without a window. Its last frame is written to " << _options.Picture << "\n";
}

void Program::setTime() const {
    if (!_hasWindow) {
        const auto zone = TimeSpan::FromMinutes(330); // India
        // For the user's own player, another date could end his cup, event and league week.
        const auto usual = _options.Data.empty() ? Clock::UtcNow() : UsualStart();
        Clock::Set(_options.Clock ? *_options.Clock - zone : usual, zone);
        Dice::Seed(static_cast<std::uint32_t>(_options.Seed));
        Tech::Random::Seed(static_cast<std::uint32_t>(_options.Seed));
        Hand::Seed += static_cast<std::uint32_t>(_options.Seed) - 1; // the default of `--seed`, 1, changes nothing
    } else if (_options.Clock) {
        Clock::Jump((*_options.Clock - Clock::LocalNow()).TotalSeconds());
    }
}

void Program::open() {
    Device().Id = idOfPhone();
    Device().AdvertisingId = Config::Get("phone.advertising_id");
    if (!_options.Language.empty()) Device().LanguageCode = _options.Language;
    StartServices();
    if (!_options.Language.empty()) {
        Logic::LocalizationManager().InitilizeLocale(languageOf(_options.Language));
        // marks the language as chosen; otherwise the first launch would choose one itself
        Settings::Set(Logic::LocalizationManager::FIRST_LAUNCH, std::int64_t{Language::Selected()});
    }
    _hook = App::During(Phase::End, [this](float seconds) { ended(seconds); });
    Hand::AskedFor = _options.Robot; // for shows, which don't use a `Robot`
    if (_options.SkipsTutorial()) {
        Config::Set("debug.DisableTutorial", "true");
        if (!Config::Has("debug.PlayerName")) Config::Set("debug.PlayerName", "Arnav"); // otherwise images would show the name of a guest
    }
    // The app store's version has no setting that skips the tutorial, but `OpenScreen` can do that.
    if (_options.Stadium > 0 && _options.Open.empty() && Edition::IsStoreBuild()) _options.Open = "MainMenu";
    const bool isShow = !_options.Show.empty();
    if (_options.Robot && !isShow) {
        _robot.emplace(*_options.Robot, _options.Matches, _options.PlaysEvent, true);
        _robot->PlayAt(_options.Stadium);
        if (_options.DoesChores) _robot->DoChores();
    }
    if (isShow && !Show::NeedsGame(_options.Show)) StartShow();
    else StartGame();
    if (_options.WritesLog) Tech::Log::Intitialise(std::make_shared<PrintingLogger>()); // after `StartGame`, which installs the game's own logger
    if (isShow) return Show::Start(_options.Show);
    if (!_options.Open.empty()) _opening = OpenScreen(_options.Open);
}

/// Selects the language of the command line again when the save has loaded, because the save contains its own language.
void Program::keepLanguage() {
    if (_options.Language.empty() || !Logic::Globals::IsInitialised) return;
    const int language = languageOf(std::exchange(_options.Language, ""));
    Logic::SavedHere<Logic::SettingsDataModel>()->CurrentLanguageIndex = language;
    Language::Select(language);
}

/// True from half a frame before this time, because `_now` is a sum with rounding errors.
bool Program::hasReached(double time) const { return _now >= time - _frame / 2; }

/// Called at the end of each frame, including frames that run during a simulated touch.
void Program::ended(float seconds) {
    keepLanguage();
    if (_opening) return;
    if (_now == 0) {
        _secondsToFirstFrame = RealSeconds() - start;
        _megabytesAtFirstFrame = MostMegabytes();
    }
    _now += seconds;
    if (!_options.Sound.empty()) Speaker::Record(seconds, _heard);
    if (_options.Every <= 0 || !hasReached(_nextPicture)) return;
    WritePicture(NameAt(_options.Picture, _now));
    _nextPicture += _options.Every;
}

void Program::step() {
    const double last = std::exchange(_frameStart, RealSeconds());
    OtherEdition::ReadLinks();
    if (_robot && !_opening) _robot->Step(); // the robot waits for `--open`, because its touches could leave the screen
    if (_hasWindow) {
        Input::ReadWindow(writing());
        App::StepMeasured();
    } else if (App::KeepsRealTime() && last > 0) {
        // the frame gets its real length, because without a window, the game's clock only advances with frames
        App::StepFor(std::max(_frameStart - last, 0.001));
    } else {
        App::Step(_frame);
    }
    if (!_hasWindow && !App::KeepsRealTime()) return;
    // Waits until the next frame is due, because some displays, and runs without a window, don't limit the frame rate.
    const int rate = App::FrameRate() > 0 ? App::FrameRate() : Display().RefreshRate;
    const double wait = 1.0 / rate - (RealSeconds() - _frameStart);
    // Sleeps half a millisecond less, because the system wakes the thread a little late.
    if (wait > 0.001) std::this_thread::sleep_for(std::chrono::duration<double>(wait - 0.0005));
}

double Program::secondsToEnd() const {
    if (_options.Seconds) return *_options.Seconds;
    if (_hasWindow || _robot) return std::numeric_limits<double>::infinity();
    if (!_options.Do.empty()) return _touches.LastTime() + 0.5;
    if (_options.Picture.empty()) return SecondsWithoutPicture;
    if (!_options.Show.empty()) return Show::SecondsToPicture(_options.Show);
    return _options.Open.empty() ? SecondsToPictureOfGame : SecondsToPictureOfScreen;
}

void Program::waitForScreen() {
    double left = SecondsToOpenScreen;
    while (_opening && !_opening->IsDeleted() && !App::IsQuitting() && !interrupted) {
        step();
        if (!_hasWindow && (left -= _frame) < 0) throw std::runtime_error("The game has not opened " + _options.Open);
    }
    const auto opened = std::exchange(_opening, nullptr);
    if (!opened || !opened->IsDeleted()) return; // still opening: the user has ended the run
    opened->ThrowIfBrokenOff();
    // Returns to the menu: `--open` can show the screens of a match without a match, where the robot would wait for ever.
    if (_robot && Logic::CurrentSectionType() != Logic::SectionType::FrontEnd)
        Logic::Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "Robot");
}

int Program::Run() {
    waitForScreen();
    bool allDone = true;
    const double end = secondsToEnd();
    while (!App::IsQuitting() && !interrupted && !hasReached(end) && !(_robot && _robot->IsOver())) {
        step();
        allDone &= _touches.Do(_now);
    }
    if (!_options.Picture.empty() && _options.Every <= 0) WritePicture(_options.Picture);
    if (!_options.Sound.empty()) WriteOutput(_options.Sound, Sound(std::move(_heard), Speaker::Rate).ToWav());
    if (!_hasWindow) report();
    App::Quit();
    return allDone ? 0 : 1;
}

void Program::report() const {
    std::cout << fmt::format("{:.1f} s of game time in {:.2f} s; first frame after {:.2f} s and {} MB\n", _now, RealSeconds() - start,
                             _secondsToFirstFrame, _megabytesAtFirstFrame);
}

void Program::close() {
    _hook.reset();
    _robot.reset();
    EndGame();
    Speaker::Close();
    Render::Use(nullptr);
    std::error_code ignored; // this function also runs in the destructor, which must not throw
    if (!_ownFolder.empty()) std::filesystem::remove_all(_ownFolder, ignored);
}

Program::~Program() { close(); }

}
