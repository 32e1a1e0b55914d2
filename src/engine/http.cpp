#include "engine/http.h"

#include <curl/curl.h>
#include <openssl/x509_vfy.h>

#include <chrono>
#include <condition_variable>
#include <thread>

#include "engine/engine.h"

namespace engine {
namespace {

constexpr size_t workers = 4;

struct Transfer {
    uint64_t id = 0;
    HttpRequest request;
    bool reportsProgress = false;
    std::atomic<bool> cancelled = false;
    HttpReply reply;
    std::chrono::steady_clock::time_point lastProgressTime;
};
using JobPtr = std::shared_ptr<Transfer>;

// The callbacks of a request. They stay on the game thread, because they may hold nodes.
struct RequestCallbacks {
    JobPtr job;
    HttpDone done;
    std::function<void(int64_t)> progress;
};
std::map<uint64_t, RequestCallbacks>& PendingCallbacks() {
    static std::map<uint64_t, RequestCallbacks> callers;
    return callers;
}

void PostReply(const JobPtr& job) {
    base::PostToMainThread([job] {
        auto found = PendingCallbacks().find(job->id);
        if (found == PendingCallbacks().end()) return;
        HttpDone done = std::move(found->second.done);
        PendingCallbacks().erase(found);
        if (done) done(job->reply);
    });
}

void PostProgress(Transfer& job) {
    // Often enough for a progress bar, without filling the queue.
    constexpr std::chrono::milliseconds often(100);
    const auto now = std::chrono::steady_clock::now();
    if (!job.reportsProgress || now - job.lastProgressTime < often) return;
    job.lastProgressTime = now;
    base::PostToMainThread([id = job.id, received = static_cast<int64_t>(job.reply.body.size())] {
        auto found = PendingCallbacks().find(id);
        if (found != PendingCallbacks().end()) std::function(found->second.progress)(received);
    });
}

size_t Receive(char* data, size_t size, size_t count, void* target) {
    Transfer& job = *static_cast<Transfer*>(target);
    size_t bytes = size * count;
    if (static_cast<int64_t>(job.reply.body.size() + bytes) > job.request.maximumBytes) {
        job.reply.error = "the reply is longer than " + std::to_string(job.request.maximumBytes) + " bytes";
        return 0;
    }
    job.reply.body.append(data, bytes);
    PostProgress(job);
    return bytes;
}

int IsCancelled(void* target, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<Transfer*>(target)->cancelled;  // anything but 0 ends the transfer
}

using CurlPtr = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;
void Perform(CURL* curl, Transfer& job);

class TransferThreads {
  public:
    TransferThreads() { curl_global_init(CURL_GLOBAL_DEFAULT); }
    ~TransferThreads() {
        {
            std::lock_guard lock(mutex_);
            ending_ = true;
        }
        for (auto& [id, caller] : PendingCallbacks()) caller.job->cancelled = true;
        wake_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }

    void Add(const JobPtr& job) {
        std::lock_guard lock(mutex_);
        waiting_.push_back(job);
        if (threads_.size() < workers && waiting_.size() > idle_)
            threads_.emplace_back([this] { RunTransfers(); });
        wake_.notify_one();
    }

  private:
    void RunTransfers() {
        // Keeps its connections for the next request.
        const CurlPtr curl(curl_easy_init(), curl_easy_cleanup);
        while (true) {
            JobPtr job;
            {
                std::unique_lock lock(mutex_);
                ++idle_;
                wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
                --idle_;
                if (ending_) return;
                job = waiting_.front();
                waiting_.pop_front();
            }
            if (!job->cancelled) Perform(curl.get(), *job);
            if (!job->cancelled) PostReply(job);
        }
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::vector<std::thread> threads_;
    std::deque<JobPtr> waiting_;
    size_t idle_ = 0;
    bool ending_ = false;
};

void Perform(CURL* curl, Transfer& job) {
    curl_easy_reset(curl);
    const HttpRequest& request = job.request;
    curl_slist* headers = nullptr;
    for (const std::string& header : request.headers) headers = curl_slist_append(headers, header.c_str());
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    char cause[CURL_ERROR_SIZE] = "";
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, request.address.starts_with("http:") ? "http,https" : "https");
    // A redirect could send a login or an order to another host.
    const bool isPost = request.post || !request.body.empty();
    set(CURLOPT_FOLLOWLOCATION, isPost ? 0L : 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.connectSeconds * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.silence));
    set(CURLOPT_WRITEFUNCTION, Receive);
    set(CURLOPT_WRITEDATA, static_cast<void*>(&job));
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, IsCancelled);
    set(CURLOPT_XFERINFODATA, static_cast<void*>(&job));
    set(CURLOPT_ERRORBUFFER, cause);
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_FRESH_CONNECT, request.keepsConnection ? 0L : 1L);
    set(CURLOPT_FORBID_REUSE, request.keepsConnection ? 0L : 1L);
    if (isPost) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.data());
    }
    CURLcode code = curl_easy_perform(curl);
    curl_slist_free_all(headers);
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    job.reply.status = static_cast<int>(status);
    if (code == CURLE_OK) return;
    long verified = X509_V_OK;
    curl_easy_getinfo(curl, CURLINFO_SSL_VERIFYRESULT, &verified);
    job.reply.isCertificateDateWrong =
        verified == X509_V_ERR_CERT_NOT_YET_VALID || verified == X509_V_ERR_CERT_HAS_EXPIRED;
    if (job.reply.error.empty()) job.reply.error = *cause ? cause : curl_easy_strerror(code);
    job.reply.status = 0;
    job.reply.body.clear();
}

}  // namespace

void SendHttp(HttpRequest request, HttpDone done) {
    static uint64_t last = 0;
    PendingCallbacks();  // created first, so that it outlives the pool
    static TransferThreads pool;
    auto job = std::make_shared<Transfer>();
    job->id = ++last;
    job->reportsProgress = request.progress != nullptr;
    PendingCallbacks()[job->id] = {job, std::move(done), std::exchange(request.progress, nullptr)};
    job->request = std::move(request);
    pool.Add(job);
}

size_t CountPendingHttpRequests() { return PendingCallbacks().size(); }

std::string UrlEncode(std::string_view text) {
    constexpr char digits[] = "0123456789ABCDEF";
    std::string out;
    for (unsigned char c : text) {
        bool plain = c < 128 && (std::isalnum(c) || c == '-' || c == '.' || c == '_' || c == '~');
        if (plain)
            out += static_cast<char>(c);
        else
            out.append({'%', digits[c >> 4], digits[c & 15]});
    }
    return out;
}

}  // namespace engine
