#pragma once
#include <algorithm>
#include <vector>

namespace Tech::ListUtility {

template <class T> bool AreListsEqual(const std::vector<T>& list1, const std::vector<T>& list2) { return list1 == list2; }
/// True if both lists contain the same items equally often, in any order.
template <class T> bool DoListsHaveSameContents(const std::vector<T>& list1, const std::vector<T>& list2) {
    return std::is_permutation(list1.begin(), list1.end(), list2.begin(), list2.end());
}

}
