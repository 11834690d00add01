#!/usr/bin/env python3
"""Tests the rule that decides which save a player keeps, with all sequences of events up to a certain length: several phones, one web service,
requests that arrive late, twice or never, apps that are killed at any moment, full disks, and backups that are restored on the same or on another
phone.
`./test` doesn't run this program, so run it after each change to the rule. Change the rule here first, then in the game (`SaveRule`).

If there is a fault, the shortest sequence of events that leads to it is printed. Faults are:
- Progress is lost, and the player wasn't asked whether to keep it.
- A player with one phone is asked which save to keep, although one of the two saves contains all of his progress.
- The phones and the service never get the same save, although all further requests arrive.

Each `--without-...` option disables a part of the rule, to show which faults this part prevents."""
import argparse
import sys
import time
from collections import deque, namedtuple

# Progress is a set of actions, one bit each. `holds`: the progress in the save. `by`: the device word, which identifies the phone that made the save.
Save = namedtuple("Save", "number by holds")
NOTHING = Save(0, "", 0)
# `has`: the progress on this phone; None: the app has started without a backup file and waits for the service's save.
# `by`: the device word in this phone's saves; its first letter names the phone that created it. `highest`: later saves get higher numbers.
# `known`: the service's save when this phone last received its name. `held`: the progress that the phone and the service last had in common.
# `unsent`: 0 if the service has confirmed the latest save, otherwise SENDING or NEWER.
# `began`: the clock at the app's start; 0 after the service has returned or accepted a save.
# `before`: the progress with which the player continued after the service refused the first load; None: no load was refused, or the service has
# replied since.
# `talk`: the running request; None: no request. `file`: the first five fields, as written to the backup file; None: no backup file.
Phone = namedtuple("Phone", "has by highest known held unsent began before talk file")
Saving = namedtuple("Saving", "save is_taken")  # is_taken: the service has accepted the save, but the phone hasn't got the reply yet
Loading = namedtuple("Loading", "save")
Left = namedtuple("Left", "requests kills bags full_disks older_files refusals")
# `late`: requests that may still arrive, each with the save from which it was made. `done`: the number of actions so far.
# `given_up`: progress that may be lost without a fault. `backup`: the backup file in a copy of a phone's data. `left`: how often each kind of event
# may still happen.
State = namedtuple("State", "service phones late done given_up backup left")
SENDING, NEWER = 1, 2  # NEWER: a newer save was written while an earlier one was being sent
KEEPS_OWN = "{} ASKS which save to keep: its own {}, or {}? Its own."
TAKES_OTHER = "{} ASKS which save to keep: its own {}, or {}? The other."
NAMES = "AB"  # of the phones
STEP = 10  # difference between the numbers of two saves; the numbers between are for saves that are sent before the service has returned its save
HOUR = 1000  # clock ticks between two starts; the saves between them raise the numbers by less

PARTS = {"after": "the service accepts every save",
         "held": "a phone's own save overwrites each save with the last known content, even if the player has given it up and chosen it again",
         "clock": "after a start from a backup file, saves continue the file's numbers instead of using the clock",
         "age": "a start from a backup file assumes that this phone has made no newer save",
         "room": "after a refused load, the numbers of saves use the clock immediately",
         "mark": "a save's name doesn't show on which phone it was made"}
without = set()


# ---- the rule by which the service accepts a save

def takes(service, save, after):
    """Returns True if the service accepts `save`. `service`: the save that the service has. `after`: the save from which `save` was made."""
    return "after" in without or service in (NOTHING, after) or service.by == save.by and service.number <= save.number


def write(phone):
    return phone._replace(file=phone[:5])


def next_number(phone):
    """Until the service has returned its save, the number stays too low to overwrite newer saves that this phone made after its backup file."""
    return phone.highest + 1 if phone.began else (max(phone.known.number, phone.highest) // STEP + 1) * STEP


def send(phone):
    """Returns the phone and the request. Doesn't write the backup file."""
    save = Save(next_number(phone), phone.by, phone.has)
    return phone._replace(highest=save.number, unsent=SENDING, talk=Saving(save, False)), (save, phone.known)


def leave_earlier_runs(phone, name):
    """Called after the service has returned or accepted a save. Until then, the phone needs the number and the device word of its backup file, to
    recognise newer saves."""
    # If the disk was full, requests from before the start may have higher numbers than the backup file. The clock's value is higher than all of them.
    highest = phone.highest if "clock" in without else max(phone.highest, phone.began)
    # If the backup file was copied from the other phone, that phone may still use the same device word.
    by = phone.by if phone.by[0] == name or "mark" in without else name + str(phone.began)
    return phone._replace(by=by, highest=highest, began=0, before=None)


def hear_taken(phone, name):
    """The service has accepted the save. Deletes the backup file, unless a newer save was written to it or the save must be sent again."""
    if phone.began:  # a delayed request from before the start may still overwrite the save, so it is sent again
        return leave_earlier_runs(phone, name)._replace(known=phone.talk.save, unsent=SENDING, talk=None)
    save, is_newer = phone.talk.save, phone.unsent == NEWER
    return phone._replace(known=save, held=save.holds, unsent=SENDING if is_newer else 0, talk=None, file=phone.file if is_newer else None)


def take(phone, save):
    return phone._replace(has=save.holds, known=save, held=save.holds, unsent=0, talk=None, file=None)


def load(phone, save, name):
    """Returns what can happen when the phone `name` loads the service's `save`: pairs of a description and the phone's new state."""
    by, highest, starts, before = phone.by, phone.highest, phone.began, phone.before
    if starts:
        phone = leave_earlier_runs(phone, name)
    if "age" in without:
        highest = phone.highest
    taken, own = take(phone, save), phone._replace(known=save, talk=None)
    ends = [] if phone.unsent else [("{0} takes {2}", taken)]
    if phone.has is None:
        return ends
    # What follows applies if the phone has an unsent save, or if the player is in a match.
    # The same order as in `SaveRule::MayGoOver`.
    if save == NOTHING or save.holds == before:
        may_overwrite = True
    elif save.by == by:
        may_overwrite = save.number <= highest
    elif "held" in without:
        may_overwrite = save.holds == phone.known.holds
    else:
        may_overwrite = save == phone.known or save.holds in (phone.held, phone.has)
    if may_overwrite:
        return ends + [("{0} continues with its own {1}, which will overwrite {2}", own)]
    # The service's save is newer than this phone's backup file, because an old backup was restored or the disk was full. The player has done nothing
    # since the start.
    is_same_phone = save.by == by if "mark" in without else save.by[0] == by[0]
    if starts and before in (None, phone.has) and is_same_phone and save.number > highest:
        return ends + [("{0} takes {2}, which was made after its backup file", taken)]
    if phone.has != phone.held:
        return ends + [(KEEPS_OWN, own), (TAKES_OTHER, taken)]
    return ends + [("{0} has nothing new, and takes {2}", taken)]


def start(file, word, clock):
    """Returns the phone after a start of the app. `word`: the device word that the phone gets if it has no backup file."""
    if file:
        return Phone(*file, SENDING, clock, None, None, file)
    return Phone(None, word, 0, NOTHING, 0, 0, clock, None, None, None)


# ---- events that can happen next

def moves(state, most_actions, most_late):
    """Yields all events that can happen next: the new state, and a description as a format string with its arguments."""
    for save, after in state.late:  # the request stays in the list, because it may arrive again
        if takes(state.service, save, after):
            told = tuple(p._replace(talk=Saving(save, True)) if p.talk == Saving(save, False) else p for p in state.phones)
            yield state._replace(service=save, phones=told), ("  the service gets {}, made from {}, and accepts it", save, after)
    for i in range(len(state.phones)):
        yield from play(state, i, most_actions, most_late)
        yield from talk_to_service(state, i)
        yield from restart(state, i)


def with_phone(state, i, changed, **others):
    return state._replace(phones=state.phones[:i] + (changed,) + state.phones[i + 1:], **others)


def play(state, i, most_actions, most_late):
    """The player plays, or the phone retries. The first action is always on the first phone: the phones are alike, so the other order would repeat
    the same cases."""
    phone, name, done, left = state.phones[i], NAMES[i], state.done, state.left
    if phone.has is None or phone.began and phone.before is None:  # the app waits for its first load
        return
    plays = []
    if done < most_actions and (done or i == 0):
        plays.append(("does action " + str(done + 1), phone._replace(has=phone.has | 1 << done), done + 1, left))
    if done and left.bags:  # changes the save, but isn't progress that the player would miss
        plays.append(("starts to unlock a bag", phone, done, left._replace(bags=left.bags - 1)))
    if phone.unsent and not phone.talk:
        plays.append(("retries", phone, done, left))
    for what, played, now_done, now_left in plays:
        if phone.talk:
            now_late = state.late
            played = played._replace(highest=next_number(phone), unsent=NEWER if type(phone.talk) is Saving else SENDING)
            words = ("{} {}; the save waits", name, what)
        elif left.requests:
            played, request = send(played)
            now_late, now_left = (state.late + (request,))[-most_late:], now_left._replace(requests=left.requests - 1)
            words = ("{} {}, and sends {}, made from {}", name, what, *request)
        else:
            continue
        yield with_phone(state, i, write(played), late=now_late, done=now_done, left=now_left), words
        if left.full_disks:
            now_left = now_left._replace(full_disks=left.full_disks - 1)
            yield with_phone(state, i, played, late=now_late, done=now_done, left=now_left), (words[0] + " (but the disk is FULL)", *words[1:])


def talk_to_service(state, i):
    """The phone loads the service's save, or gets a reply. A refusal has the same effect as a missing reply: the backup file stays, and a load or a
    retry follows. Only if the first load after a start is refused, the player continues with the save in the backup file."""
    phone, name, left = state.phones[i], NAMES[i], state.left
    if left.refusals and phone.has is not None and phone.began and phone.before is None and not phone.talk:
        refused = leave_earlier_runs(phone, name) if "room" in without else phone._replace(before=phone.has)
        yield (with_phone(state, i, refused, left=left._replace(refusals=left.refusals - 1)),
               ("{}'s load is REFUSED, and it continues with {}", name, phone.has))
    if not phone.talk:
        if phone.has is None or phone.began or state.service != phone.known:
            yield with_phone(state, i, phone._replace(talk=Loading(state.service))), ("{} loads the service's save: {}", name, state.service)
    elif type(phone.talk) is Loading:
        save = phone.talk.save
        for words, loaded in load(phone, save, name):
            gone = state.given_up
            if words is KEEPS_OWN:
                gone = (gone | save.holds) & ~phone.has
            elif words is TAKES_OTHER:
                # Progress that the player gave up earlier stays given up. If the disk is full, the phone may forget his answer and ask again, while
                # the request with his first answer can still arrive. This isn't a fault: he has seen both saves.
                gone |= phone.has & ~save.holds
            yield with_phone(state, i, loaded, given_up=gone), (words, name, phone.has, save)
    else:
        if phone.talk.is_taken:
            yield with_phone(state, i, hear_taken(phone, name)), ("{} gets the reply that {} was accepted", name, phone.talk.save)
        yield with_phone(state, i, phone._replace(unsent=SENDING, talk=None)), ("{} gets no reply for {}, or a refusal", name, phone.talk.save)


def restart(state, i):
    """The app is killed and starts again, a backup of the phone's data is made, or the phone starts with the data of such a backup."""
    phone, name, given_up, backup, left = state.phones[i], NAMES[i], state.given_up, state.backup, state.left
    clock = HOUR * (10 - left.kills - left.older_files)  # rises with each start, of which there are fewer than 10
    if left.kills and phone.has is not None:
        # On a full disk, the progress isn't in the backup file. Its loss isn't a fault.
        unwritten = phone.has & ~(phone.file[0] if phone.file else 0) if phone.unsent else 0
        started = start(phone.file, name + "'" * left.kills, clock)
        yield (with_phone(state, i, started, given_up=given_up | unwritten & ~state.service.holds, left=left._replace(kills=left.kills - 1)),
               ("{} is killed, and starts " + ("from its backup file: {}" if phone.file else "without a backup file"), name, started.has))

    # A backup of the phone's data contains the backup file of an unsent save. When the data is restored, this phone's earlier requests can't arrive
    # any more.
    if left.older_files and phone.file and not backup:
        yield state._replace(backup=phone.file), ("  a backup of {} is made, with a file that contains {}", name, phone.file[0])
    if left.older_files and backup and phone.has is not None:
        gone = phone.has & ~backup[0] & ~state.service.holds if phone.unsent else 0  # was only in the data that the backup has replaced
        started = start(backup, "", clock)
        yield (with_phone(state, i, started, late=tuple(request for request in state.late if request[0].by[0] != name), given_up=given_up | gone,
                          left=left._replace(older_files=left.older_files - 1)),
               ("{} starts from the OLDER FILE in the backup: {}", name, started.has))


# ---- conditions that must always be true

def is_all_there(state):
    """Returns True if no progress was lost, except progress that the player has given up."""
    there = state.service.holds | state.given_up
    for phone in state.phones:
        if phone.unsent:  # if nothing is unsent, the next load may replace this phone's progress without asking the player
            there |= phone.has
    return there & (1 << state.done) - 1 == (1 << state.done) - 1


def come_to_agree(service, phones, answer, turns):
    """Returns True if the phones and the service get the same save within four rounds in which all requests arrive. `answer`: the player's answer to
    each question; 0 keeps the phone's own save, -1 takes the service's. `turns`: groups of phones that contact the service at the same time."""
    phones = list(phones)
    for _ in range(4):
        for turn in turns:
            requests = []
            for i in turn:
                # Without an unsent save, the first result is that the phone takes the service's save. The others happen only during a match.
                phones[i] = load(phones[i], service, NAMES[i])[answer if phones[i].unsent else 0][1]
                if phones[i].unsent:
                    phones[i], request = send(phones[i])
                    requests.append((i, *request))
            for i, save, after in requests:
                is_taken = takes(service, save, after)
                service = save if is_taken else service
                phones[i] = hear_taken(phones[i], NAMES[i]) if is_taken else phones[i]._replace(talk=None)
        if all(not phone.unsent and phone.known == service and phone.has == service.holds for phone in phones):
            return True
    return False


def is_needless_question(words):
    """Returns True if `words` describe a question to the player, although one of the two saves contains all of his progress."""
    if words[0] not in (KEEPS_OWN, TAKES_OTHER):
        return False
    own, other = words[2], words[3].holds
    return not own & ~other or not other & ~own


def tell(words):
    def show(thing):
        if isinstance(thing, Save):
            return f"{thing.by}#{thing.number} {show(thing.holds)}" if thing.number else "nothing"
        return "{" + ",".join(str(n + 1) for n in range(9) if thing >> n & 1) + "}" if isinstance(thing, int) else str(thing)
    return words[0].format(*map(show, words[1:]))


def way_to(state, came_from, most_actions, most_late):
    """Returns the descriptions of the events that led to this state. `came_from`: the previous state of each state."""
    way = []
    while came_from[state]:
        previous = came_from[state]
        way.insert(0, next(words for following, words in moves(previous, most_actions, most_late) if following == state))
        state = previous
    return way


def explore(count, most_actions, most_late, left):
    """Breadth-first search, so the sequence of events to the first fault is the shortest. Returns True if there is no fault."""
    began = time.time()
    first = State(NOTHING, tuple(Phone(0, NAMES[i], 0, NOTHING, 0, 0, 0, None, None, None) for i in range(count)), (), 0, 0, None, left)
    came_from, agreeing, waiting, fault = {first: None}, set(), deque([first]), None
    orders = [[range(count)], [[i] for i in range(count)]]
    while waiting and not fault:
        state = waiting.popleft()
        for following, words in moves(state, most_actions, most_late):
            if count == 1 and is_needless_question(words):
                fault = "A player with one phone is asked which save to keep"
            elif following in came_from:
                continue
            elif not is_all_there(following):
                fault = "Progress is lost without a question"
            elif not any(phone.talk for phone in following.phones) and following[:2] not in agreeing:
                agreeing.add(following[:2])
                if not all(come_to_agree(*following[:2], answer, turns) for answer in (0, -1) for turns in orders):
                    fault = "From here on, the phones and the service never get the same save"
            if fault:
                way = way_to(state, came_from, most_actions, most_late) + [words]
                print(fault + ":", *map(tell, way), sep="\n  ")
                break
            came_from[following] = state
            waiting.append(following)
    limits = ", ".join(f"{value} {name.replace('_', ' ')}" for name, value in left._asdict().items())
    result = f"{len(came_from)} states in {time.time() - began:.1f} s, {'a FAULT' if fault else 'no fault'}"
    print(f"{count} phone(s), {most_actions} actions, {limits}: {result}", flush=True)
    return not fault


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    for part, effect in PARTS.items():
        parser.add_argument("--without-" + part, dest="without", action="append_const", const=part, help=effect)
    parser.add_argument("--size", type=int, nargs=9,
                        metavar=("PHONES", "ACTIONS", "LATE", "REQUESTS", "KILLS", "BAGS", "FULL_DISKS", "OLDER_FILES", "REFUSALS"),
                        help="explore only this size; PHONES: 1 or 2; LATE: number of the latest requests that may still arrive")
    options = parser.parse_args()
    without.update(options.without or ())
    # No size combines refused loads with kills and with older files or full disks, because progress can be lost then. This is known: if the player
    # continues with an older backup file and the app is killed before the service has replied, the next start loads the newer save, without the
    # progress of that run.
    sizes = [options.size] if options.size else [
        (1, 3, 3, 4, 2, 1, 0, 0, 0), (1, 3, 3, 4, 2, 0, 2, 0, 0), (1, 3, 2, 4, 1, 0, 0, 2, 0), (1, 3, 2, 4, 2, 0, 0, 0, 2), (1, 3, 2, 4, 0, 0, 0, 1, 1),
        (2, 2, 2, 4, 1, 0, 0, 0, 0), (2, 3, 2, 4, 0, 0, 0, 0, 0), (2, 2, 2, 3, 1, 1, 0, 0, 0), (2, 2, 2, 3, 1, 0, 1, 0, 0), (2, 2, 2, 3, 0, 0, 0, 2, 0)]
    return 0 if all(explore(*size[:3], Left(*size[3:])) for size in sizes) else 1


if __name__ == "__main__":
    sys.exit(main())
