/*
 * Wraps the system's IPv4 datagram calls. An `Endpoint` holds its address and port in the
 * machine's byte order, and they are converted only at the border to the system. Each descriptor
 * has one owner, and waiting happens only in the `poll` of `receive`.
 */
#include "engine/udp/UdpSocket.h"

#include "engine/core/Text.h"

#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

#include <cstring>

namespace engine {

namespace {

constexpr int highestPort = 65535, largestDatagramBytes = 65535;

/// An address in the form that the system's calls take.
struct SystemAddress {
    explicit SystemAddress(Endpoint endpoint = {}) {
        form.sin_family = AF_INET;
        form.sin_addr.s_addr = htonl(endpoint.address);
        form.sin_port = htons(static_cast<std::uint16_t>(endpoint.port));
    }
    sockaddr* pointer() { return reinterpret_cast<sockaddr*>(&form); }
    Endpoint endpoint() const { return {ntohl(form.sin_addr.s_addr), ntohs(form.sin_port)}; }

    sockaddr_in form{};
    // Calls that fill `form` read the available room from here and write back the length they
    // used.
    socklen_t size = sizeof form;
};

} // namespace

std::optional<Endpoint> Endpoint::parse(std::string_view address, int port) {
    in_addr number;
    // `inet_pton` needs a terminated string, hence the copy. `number` is set only when it returns
    // 1.
    if (port < 1 || port > highestPort || inet_pton(AF_INET, std::string(address).c_str(), &number) != 1) return {};
    return Endpoint{ntohl(number.s_addr), port};
}

// To aim a socket sends nothing, but makes the system choose the interface.
std::uint32_t Endpoint::ownAddress() {
    // The address is from a range reserved for documentation. Nobody needs to answer there, as
    // only the route matters.
    SystemAddress anybody(*parse("192.0.2.1", 9));
    const Result<UdpSocket> probe = UdpSocket::open({});
    const bool hasRoute = probe && connect(probe->descriptor, anybody.pointer(), anybody.size) == 0;
    return hasRoute ? probe->local().address : loopbackAddress;
}

std::string Endpoint::addressText() const {
    return concat(address >> 24, '.', address >> 16 & 255, '.', address >> 8 & 255, '.', address & 255);
}

std::string Endpoint::text() const { return concat(addressText(), ':', port); }

bool Endpoint::isPublic() const {
    const auto liesIn = [this](const char* range, int bits) {
        // The exclusive or clears the leading bits that agree, and the shift drops those that
        // don't count. With 12 bits, a second byte of 31 differs from 16 by 15, which is shifted
        // out; 32 differs by 48, which leaves 3.
        return (address ^ parse(range, 1)->address) >> (32 - bits) == 0;
    };
    return !liesIn("127.0.0.0", 8) && !liesIn("10.0.0.0", 8) && !liesIn("172.16.0.0", 12) &&
           !liesIn("192.168.0.0", 16) && !liesIn("169.254.0.0", 16);
}

Result<UdpSocket> UdpSocket::open(Endpoint local) {
    // `made` owns the descriptor from here on, so a failed `bind` closes it too, but only after
    // `errno` has gone into the message.
    UdpSocket made(socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    SystemAddress address(local);
    if (made.descriptor < 0 || bind(made.descriptor, address.pointer(), address.size) != 0)
        return Failure{concat("No socket on ", local.text(), ": ", std::strerror(errno))};
    return made;
}

// -1 marks a socket that was moved from; the destructor leaves it alone.
UdpSocket::UdpSocket(UdpSocket&& other) noexcept : descriptor(std::exchange(other.descriptor, -1)) {}

UdpSocket& UdpSocket::operator=(UdpSocket&& other) noexcept {
    // The old descriptor passes to `other` and is closed along with it.
    std::swap(descriptor, other.descriptor);
    return *this;
}

UdpSocket::~UdpSocket() {
    if (descriptor >= 0) close(descriptor);
}

Endpoint UdpSocket::local() const {
    SystemAddress address;
    // After a bind to port 0 this tells which port the system chose.
    getsockname(descriptor, address.pointer(), &address.size);
    return address.endpoint();
}

int UdpSocket::port() const { return local().port; }

void UdpSocket::send(Endpoint receiver, std::string_view bytes) const {
    SystemAddress address(receiver);
    // The socket doesn't block, so a full send buffer costs the datagram, not time.
    sendto(descriptor, bytes.data(), bytes.size(), 0, address.pointer(), address.size);
}

std::optional<Datagram> UdpSocket::receive(int waitMilliseconds) const {
    // A negative time waits without limit. An error or an interrupting signal counts as no
    // datagram.
    if (pollfd wanted{descriptor, POLLIN, 0}; poll(&wanted, 1, waitMilliseconds) <= 0) return {};
    // Large enough that no datagram is cut short, but it takes 64 KB of the calling thread's
    // stack.
    char bytes[largestDatagramBytes];
    SystemAddress source;
    const ssize_t size = recvfrom(descriptor, bytes, sizeof bytes, 0, source.pointer(), &source.size);
    // An empty datagram has size 0 and is still returned.
    if (size < 0) return {};
    return Datagram{source.endpoint(), std::string(bytes, static_cast<std::size_t>(size))};
}

} // namespace engine
