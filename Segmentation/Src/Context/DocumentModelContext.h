#pragma once

#include "Context/AnalysisFlags.h"
#include "Context/DocumentModelKinds.h"
#include "Platform/Document/Services.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

class CRxycPage;

// What is being analysed, and on what terms. A value: whoever starts a nested analysis hands on a changed copy, with
// another region, fewer models or more flags.
class CDocumentModelContext {
public:
    CPagePtr PageObjects;
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer;
    Vtl::CPtr<const ITableAnalysisParams> TableAnalysisParams; // may be null
    Vtl::CPtr<Corvaine::IProgressCallback> ProgressCallback;   // may be null
    CDocumentModelKinds EnabledModels;
    CAnalysisFlags AnalysisFlags;

    // In page coordinates; never null once set. All copies share it, so nobody may change it afterwards.
    void SetRegion(const Vtl::CPtr<const Image::IRegion>& newRegion);
    const Vtl::CPtr<const Image::IRegion>& GetRegion() const { return region; }
    const CSRect& GetRect() const { return rect; } // around the region

    // The cut of the page that all models of one contest share; may be null. An analysis of text only has none: there
    // it is an internal error to set or to meet one.
    void SetRxycPage(const Vtl::CPtr<CRxycPage>& page);
    CRxycPage* GetRxycPage() const;

    bool Has(TAnalysisFlag flag) const { return AnalysisFlags.Has(flag); }
    bool IsEnabled(TDocumentModelKind kind) const { return EnabledModels.Has(kind); }
    bool IsCjkText() const;
    bool IsSourceText() const;                // the page comes from a document with its own text
    bool IsFullTableDetectionAllowed() const; // also of tables without rules

    // Whether a model finds the same in both: the very same page and table parameters, equal flags and regions.
    bool IsEqualTo(const CDocumentModelContext& other) const;

private:
    Vtl::CPtr<const Image::IRegion> region;
    CSRect rect;
    Vtl::CPtr<CRectangularObject> rxycPage; // a CRxycPage, which not every reader of a context has to know
};

}
