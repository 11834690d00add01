#pragma once
#include "logic/sections/front_end_section.h"
#include "logic/sections/game_section.h"
#include "view/core/wendrock_scope.h"

namespace View {

/// A scope that owns the scene objects of a section.
class SectionView : public WendrockScope, public OrvaneFramework::ISectionView {
public:
    SectionView() : WendrockScope("Section View") {}
    Engine::Routine LoadAsync() override;
    void Delete() override { WendrockScope::Delete(); }
};

class FrontEndSectionView final : public SectionView {
public:
    /// Unloads the stadium after a match.
    Engine::Routine LoadAsync() override;
};

/// Keeps the phone's display on during matches and lessons.
class GameSectionView : public SectionView {
public:
    Engine::Routine LoadAsync() override;
};

class SectionFactory final : public OrvaneFramework::ISectionFactory {
public:
    Engine::Ref<OrvaneFramework::ISection> CreateSection(int sectionID) override;
};

}
