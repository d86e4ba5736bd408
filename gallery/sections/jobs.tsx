import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { useModalState } from '@/components/hooks/hooks';
import type { FileRecord } from '@/domain/records/file';
import type { Job } from '@/domain/records/job';
import { createNewJob } from '@/features/jobs/editor/jobForm';
// The phones' file: the browser would take the one beside it.
import { FileLoadingToast } from '@/features/jobs/files/FileLoadingToast.tsx';
import { AddJobModal, ClientPickerInput, FileButtons, FilesCarousel, JobPickerModal } from '@/features/jobs/views';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { clients, jobs } from '../../backend/seed/work';
import { drawing } from '../drawing';
import { Row, State } from '../Row';

const press = () => {};
const byId = <Item extends { id: string }>(items: Item[]) => Object.fromEntries(items.map((item) => [item.id, item]));
const manyJobs = Array.from({ length: 2000 }, (_, index) => ({ ...createNewJob(), name: `Yard ${1000 + index}` }));
// Without a PIN nothing asks the server for files.
const store = createStore(
  seenBy(
    'ann',
    { pin: '' },
    { jobs: { ...initial.jobs, data: byId([...jobs, ...manyJobs]) }, clients: { data: byId(clients) } },
  ),
);

const stored = { url: '', size: '2400000', created: '2024-03-05T10:00:00Z' };
const files: FileRecord[] = [
  { ...stored, id: 'a', name: 'Roof plan', ext: 'pdf', mimeType: 'application/pdf' },
  { ...stored, id: 'b', name: 'Street side', ext: 'png', mimeType: 'image/png', url: drawing(600, 480, '#b59a78').uri },
  { ...stored, id: 'c', name: 'Materials', ext: 'xls' },
  { id: 'd', name: 'Offer for the gutters on the yard side, not uploaded yet', ext: 'odd', url: '' },
];

export default function Jobs() {
  const [job, setJob] = useState<Job>();
  const [jobIds, setJobIds] = useState<string[]>([]);
  const [client, setClient] = useState<string>();
  const [selected, setSelected] = useState<string[]>([]);
  const [selectOnly, setSelectOnly] = useState(false);
  const list = { files, selectedFiles: selected, onFilesSelected: setSelected, selectOnly, deleteFile: press };
  return (
    <Provider store={store}>
      <AlertProvider>
        <Row title="AddJobModal">
          <Opener label="Add Job">{(sheet) => <AddJobModal {...sheet} placement="jobs screen" />}</Opener>
          <Opener label="Edit Job">{(sheet) => <AddJobModal {...sheet} job={jobs[0]} placement="drawer" />}</Opener>
        </Row>
        <Row title="JobPickerModal">
          <Opener label="One job">
            {(sheet) => <JobPickerModal {...sheet} selectedJob={job} jobPicked={setJob} />}
          </Opener>
          <Opener label="Several jobs">
            {(sheet) => (
              <JobPickerModal
                {...sheet}
                multiSelect
                disableNewJob
                selectedJobIds={jobIds}
                onJobIdsChanged={setJobIds}
              />
            )}
          </Opener>
        </Row>
        <Row title="ClientPickerInput">
          <State name="rest" width={358}>
            <ClientPickerInput selectedClient={client} onClientPicked={(picked) => setClient(picked?.id)} />
          </State>
        </Row>
        <Row title="FilesCarousel">
          <State name="strip and toolbar" width={358}>
            <FilesCarousel {...list} style={{ marginBottom: 12 }} />
            <FileButtons
              {...list}
              setSelectedFiles={setSelected}
              setSelectOnly={setSelectOnly}
              addFiles={press}
              deleteFiles={() => setSelected([])}
              privacy="public"
              onChangePrivacy={press}
            />
          </State>
          <State name="list" width={358}>
            <View style={{ height: 290 }}>
              <FilesCarousel {...list} layout="vertical" />
            </View>
          </State>
          <State name="empty list" width={358}>
            <View style={{ height: 180 }}>
              <FilesCarousel layout="vertical" />
            </View>
          </State>
        </Row>
        <Row title="FileLoadingToast">
          <View style={{ width: 358, height: 94 }}>
            <FileLoadingToast file={files[0]} />
          </View>
        </Row>
      </AlertProvider>
    </Provider>
  );
}

interface OpenerProps {
  label: string;
  children: (sheet: { visible: boolean; onRequestClose: () => void }) => ReactNode;
}

function Opener({ label, children }: OpenerProps) {
  const [visible, toggle] = useModalState();
  return (
    <>
      <ButtonSmall label={label} onPress={toggle(true)} />
      {children({ visible, onRequestClose: toggle(false) })}
    </>
  );
}
