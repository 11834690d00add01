#pragma once
#include "framework/data/data_model.h"
#include "tech/flow/flow.h"
#include <typeindex>

namespace OrvaneFramework {

/// The result of saving or loading.
struct PlayerDataResult {
    bool DidSucceed = false;
    /// True: saving or loading has failed because the web service couldn't be reached.
    bool DidHaveConnectionIssues = false;
    std::string ErrorMessage;
    int AttemptCount = 0;
};

/// A store of the player's data models.
class IPlayerData {
public:
    virtual ~IPlayerData() = default;

    Engine::Event<> Updated;

    virtual void Initialise() = 0;
    virtual Engine::Ref<Tech::Future<PlayerDataResult>> SaveAsync() = 0;
    virtual Engine::Ref<Tech::Future<PlayerDataResult>> LoadAsync() = 0;
    virtual std::vector<Engine::Ref<IDataModel>> GetAllDataModels() const = 0;
    virtual Engine::Ref<IDataModel> GetDataModel(std::type_index type) const = 0;
    template <class T> Engine::Ref<T> GetDataModel() const { return std::static_pointer_cast<T>(GetDataModel(std::type_index(typeid(T)))); }
};

}
