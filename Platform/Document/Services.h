#pragma once

#include "Platform/Document/Layout.h"
#include "Platform/Document/PageObjects.h"

namespace Corvaine {

class IProgressCallback : public virtual Vtl::IObject { // the application derives from it
public:
    virtual bool ShouldContinue(int = -1) = 0; // false cancels
    virtual void Notify(int code, const Vtl::CUnicodeString& text, const Vtl::CPtr<Vtl::IObject>& object) = 0;
};
class IValidationServices : public virtual Vtl::IObject {
public:
    bool IsValid(const ILayout&) const { return true; }
};
class ILanguageServices : public virtual Vtl::IObject {
public:
    bool CanBeMonospaced(int languageGroup, int) const;
};

}
namespace Velmora {

class CDoublePageSplit : public virtual Vtl::IObject {
public:
    int GutterLeft = 0, GutterRight = 0;
    CQuality Quality;
};

class IPageServices : public virtual Vtl::IObject { // "Velmora.PageServices"; its own services object
public:                                             // all names ours
    bool IsSourceDocument(const CPageContent& content) const;
    bool IsInverted(const Image::IRegion& region, const CPageContent& content) const;
    void DetectCellsInversion(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table) const;
    void DetectCellsOrientation(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table) const;
    void DetectTextBlockOrientation(const Corvaine::IPageObjects& page, Corvaine::ITextBlock& block) const;
    Vtl::CPtr<CDoublePageSplit> DetectDoublePageSplit(const Corvaine::IPageObjects& page) const; // null: none
    void GetPageRects(const CDoublePageSplit& split, const Vtl::CRect& rect, Vtl::CRect& left, Vtl::CRect& right) const;
    bool IsLeftPageFirst(const Corvaine::ITextOrientation& left, const Corvaine::ITextOrientation& right,
        const Corvaine::ILanguageInfo& languages) const;
};

}
namespace Kt {

class ITaskOptions : public virtual Vtl::IObject {
public:
    virtual Vtl::CUnicodeString GetOption(const Vtl::CUnicodeString& key) const = 0;
};
class ITaskOptionsHost : public virtual Vtl::IObject {
public:
    virtual Vtl::CPtr<ITaskOptions> GetTaskOptions() = 0;
};
class ITaskProcessorHost : public virtual Vtl::IObject {
public:
    virtual Vtl::CPtr<ITaskOptions> GetTaskOptions() = 0;
};

}
