#pragma once

#include <map>

namespace Quillon {

class CSelfRegisterListNode { // a static object: one id counter of the process
public:
    CSelfRegisterListNode();  // enters the list at its head
    ~CSelfRegisterListNode(); // leaves it
    CSelfRegisterListNode(const CSelfRegisterListNode&) = delete;
    CSelfRegisterListNode& operator=(const CSelfRegisterListNode&) = delete;
    static CSelfRegisterListNode* First();
    int GenerateId(); // Value, which then rises by 1
    int Value = 0;
    CSelfRegisterListNode* Next = nullptr;
};

template<class K, class V>
class CSelfRegisterMapItem { // a static object: a value and its entry in the map
public:
    CSelfRegisterMapItem(const K& key, V value);
    ~CSelfRegisterMapItem();
    CSelfRegisterMapItem(const CSelfRegisterMapItem&) = delete;
    CSelfRegisterMapItem& operator=(const CSelfRegisterMapItem&) = delete;
    static std::map<K, const V*>& GetMap(); // specialised by the owner of V
private:
    const K key;
    const V value;
};

}
